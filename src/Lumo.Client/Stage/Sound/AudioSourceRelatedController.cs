namespace Lumo.App;

/// <summary>Groups of sources of which only one may sound at a time.</summary>
public class AudioSourceRelatedController : MonoSingleton<AudioSourceRelatedController>
{
    public List<MutexGroup> mutexGroups = [];

    readonly List<SoundSource> _currentPlayingMutexAudioSource = [];

    /// <summary>Pauses what may not go on beside the source that is about to play.</summary>
    public void MutexLogic(SoundSource wantToPalyAudioSource)
    {
        CheckOutMutexAudioAndSave(wantToPalyAudioSource);
        foreach (var source in _currentPlayingMutexAudioSource)
            AudioMixerManager.Instance.SetAudioState(source, false, true);
    }

    public void CheckOutMutexAudioAndSave(SoundSource wantToPlayAudioSource)
    {
        var playing = AudioMixerManager.Instance.currentPlayingAudio;
        _currentPlayingMutexAudioSource.Clear();
        _currentPlayingMutexAudioSource.AddRange(playing.Where(source => source != wantToPlayAudioSource
            && mutexGroups.Exists(group =>
                group.mutexAudios.Contains(wantToPlayAudioSource) && group.mutexAudios.Contains(source))));
    }

    public class MutexGroup
    {
        public List<SoundSource> mutexAudios = [];
    }
}
