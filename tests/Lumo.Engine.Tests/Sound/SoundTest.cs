namespace Lumo.Engine.Tests.Sound;

/// <summary>Plays sounds in a scene with a listener, and writes down what is heard.</summary>
public abstract class SoundTest : EngineTest
{
    protected const int Rate = 48000;

    protected SoundListener Listener { get; } = new SceneObject("Listener").Add<SoundListener>();

    /// <summary>A tone in one channel.</summary>
    protected static SoundClip Tone(
        float level = 0.5f, float frequency = 440, double seconds = 1, int rate = Rate, string name = "tone")
    {
        var samples = new float[(int)(seconds * rate)];
        for (var i = 0; i < samples.Length; i++) samples[i] = level * MathF.Sin(MathF.Tau * frequency * i / rate);
        return SoundClip.FromSamples(name, samples, 1, rate);
    }

    protected static SoundSource Source(SoundClip? clip = null, SoundGroup? group = null, Node? parent = null)
    {
        var source = new SceneObject("Source", parent).Add<SoundSource>();
        (source.Clip, source.Group) = (clip, group);
        return source;
    }

    /// <summary>The left channel of what is heard while so much time passes.</summary>
    protected float[] Hear(double seconds)
    {
        var heard = new List<float>();
        var tap = new SoundTap(Listener, null);
        tap.Start((samples, time) =>
        {
            Assert.Equal(heard.Count / (double)Rate, time * 1e-9, 6);
            for (var i = 0; i < samples.Length; i += SoundListener.OutputChannels) heard.Add(samples[i]);
        });
        Advance(seconds);
        tap.Stop();
        return [.. heard];
    }
}
