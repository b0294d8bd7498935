using Lumo.App;

namespace Lumo;

/// <summary>
/// Plays a take again on the living stage, in a loop: camera, motions and recorded faces, with the sound of the film.
/// </summary>
public sealed class StageReplay : Component
{
    SoundSource? _sound;
    float _time, _length;
    bool _playing;

    /// <summary>0 to 1.</summary>
    public float Progress => _length > 0 ? Math.Min(_time / _length, 1) : 0;

    public void Play(SoundClip? sound, float seconds)
    {
        _sound = _sound.OrNull() ?? Add<SoundSource>();
        (_sound.Clip, _length, _playing) = (sound, seconds, true);
        Begin();
    }

    public void Stop()
    {
        _playing = false;
        _sound.OrNull()?.Stop();
    }

    protected override void OnFrame()
    {
        if (!_playing) return;
        _time += Clock.Delta;
        if (_time > _length) Begin();
    }

    void Begin()
    {
        _time = 0;
        ProduceStatusController.Instance.SetFaceCatchModel(FaceCatchState.preview);
        RoomManager.Instance.RestartAll();

        // The film has the music already.
        ProduceAudioManager.Instance.StopPlay();
        _sound!.Stop();
        _sound.Play();
    }
}
