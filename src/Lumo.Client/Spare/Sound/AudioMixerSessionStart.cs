namespace Lumo.App;

/// <summary>First in each buffer: begins a new sum.</summary>
public class AudioMixerSessionStart : AudioMixerFilter
{
    public override void Process(Span<float> samples, int channels) =>
        AudioMixerBus.Instance.StartMixSession(samples.Length);
}
