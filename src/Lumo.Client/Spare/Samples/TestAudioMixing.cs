namespace Lumo;

/// <summary>Whoever mixes sounds into a recording.</summary>
public interface ISoundMixing
{
    string PlaySound(SoundClip? clip, float volume, bool mute, bool loop);
}

/// <summary>Mixes one loop in after a second, and another at each release of the M key.</summary>
public class TestAudioMixing : Component
{
    public SoundClip? clip, mixClip;

    protected override void OnStarted() => After(1, () => Mix(clip));

    protected override void OnFrame()
    {
        if (Input.KeyUp(Key.M)) Mix(mixClip);
    }

    void Mix(SoundClip? sound)
    {
        if (SceneObject.First<ISoundMixing>() is { } mixing) mixing.PlaySound(sound, 0.5f, mute: true, loop: true);
        else EngineLog.Warn("Nothing in the scene mixes sounds.", this);
    }
}
