namespace Lumo.App;

/// <summary>A filter of the source beside it.</summary>
public abstract class AudioMixerFilter : Component, ISoundFilter
{
    public abstract void Process(Span<float> samples, int channels);

    protected override void OnEnabled() => Get<SoundSource>().OrNull()?.Filter = this;

    protected override void OnDisabled() => Get<SoundSource>().OrNull()?.Filter = null;
}
