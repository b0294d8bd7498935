namespace Lumo.App;

/// <summary>
/// Adds sounds up by itself: between a start and an end marker each of them pours its samples into the
/// <see cref="AudioMixerBus"/>, and the monitor at the end plays the sum.
/// </summary>
public class AudioMixingManager : MonoSingleton<AudioMixingManager>
{
    const float Loudest = 4;

    public AudioMixerSessionEndMonitor monitor;

    readonly HashSet<string> _soundsName = [];
    readonly List<SoundSource> _soundsList = [];
    AudioMixerSessionStart _sessionStart;
    SoundSource _sessionEnd;

    /// <summary>Answers the id of the sound; empty without a clip.</summary>
    /// <param name="audioClip">Gives its name to the id.</param>
    /// <param name="volume">0 to 4.</param>
    /// <param name="muteOwnOutput">It is heard through the monitor alone.</param>
    /// <param name="loop">Until it is stopped.</param>
    public string PlaySound(SoundClip? audioClip, float volume, bool muteOwnOutput, bool loop)
    {
        if (!audioClip) return "";
        var (id, number) = (audioClip.Name, 0);
        while (!_soundsName.Add(id)) id = $"{audioClip.Name}{++number}";

        var source = new SceneObject(id, Node).Add<SoundSource>();
        source.Node.SiblingIndex = _sessionEnd.Node.SiblingIndex;
        (source.Clip, source.Loop) = (audioClip, loop);
        var input = source.Add<AudioMixerSessionInput>();
        (input.muteOwnOutput, input.volume) = (muteOwnOutput, Math.Clamp(volume, 0, Loudest));
        _soundsList.Add(source);
        source.Play();
        return id;
    }

    public SoundSource? GetSound(string id) => _soundsList.Find(source => source.Name == id);

    public void StopSound(SoundClip? audioClip)
    {
        if (audioClip) _soundsList.Find(source => source.Clip == audioClip).OrNull()?.Stop();
    }

    public void StopSound(string id) => GetSound(id).OrNull()?.Stop();

    public void RemoveSound(string id)
    {
        if (_soundsList.FindLast(source => source.Name == id).OrNull() is not { } source) return;
        _soundsName.Remove(id);
        _soundsList.Remove(source);
        Destroy(source.Object);
    }

    public SceneObject GetMixerOutput() => _sessionEnd.Object;

    protected override void OnCreated()
    {
        _ = AudioMixerBus.Instance;
        _sessionStart = Marker("_AudioMixerSessionStart").Add<AudioMixerSessionStart>();
        _sessionStart.Node.MoveFirst();
        _sessionEnd = Marker("_AudioMixerSessionEnd");
        if (!monitor) monitor = _sessionEnd.Add<AudioMixerSessionEndMonitor>();
    }

    SoundSource Marker(string name) => new SceneObject(name, Node).Add<SoundSource>();
}
