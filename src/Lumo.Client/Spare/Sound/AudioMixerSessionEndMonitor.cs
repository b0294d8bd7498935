namespace Lumo.App;

/// <summary>Last in each buffer: plays the sum.</summary>
public class AudioMixerSessionEndMonitor : AudioMixerFilter
{
    public bool mute;

    public override void Process(Span<float> samples, int channels)
    {
        var mixed = AudioMixerBus.Instance.GetMixedData();
        mixed.AsSpan(0, Math.Min(mixed.Length, samples.Length)).CopyTo(samples);
        if (mute) samples.Clear();
    }

    protected override void OnDestroyed() => mute = true;
}
