namespace Lumo.App;

/// <summary>Adds its sound to the sum.</summary>
public class AudioMixerSessionInput : AudioMixerFilter
{
    /// <summary>The sound is heard through the monitor alone.</summary>
    public bool muteOwnOutput;

    public float volume = 1;

    public override void Process(Span<float> samples, int channels)
    {
        foreach (ref var sample in samples) sample *= volume;
        AudioMixerBus.Instance.MixAudio(samples);
        if (muteOwnOutput) samples.Clear();
    }
}
