using Lumo.App;

namespace Lumo;

/// <summary>Mixes one loop in after a second, and another at each release of the M key.</summary>
public class TestAudioMixing : Component
{
    public SoundClip? clip, mixClip;

    protected override void OnStarted() => After(1, () => Mix(clip));

    protected override void OnFrame()
    {
        if (Input.KeyUp(Key.M)) Mix(mixClip);
    }

    static void Mix(SoundClip? sound) =>
        AudioMixingManager.Instance.PlaySound(sound, 0.5f, muteOwnOutput: true, loop: true);
}
