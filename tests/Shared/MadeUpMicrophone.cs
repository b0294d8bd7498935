namespace Lumo.Client.Tests;

/// <summary>
/// Stands for the microphone of the machine. It hears what the test says, at the pace of the frames: ten milliseconds
/// whenever it is read.
/// </summary>
sealed class MadeUpMicrophone(EngineOptions options) : ISoundInput
{
    const int Block = 480;

    /// <summary>Samples so far.</summary>
    public long Heard { get; private set; }

    /// <summary>How often it is open now.</summary>
    public int Open { get; private set; }

    public bool Gone { get; private set; }

    /// <summary>The sample with this number.</summary>
    public Func<long, float> Sound { get; set; } = _ => 0;

    public static float Tone(long sample, float frequency) => 0.3f * MathF.Sin(MathF.Tau * frequency * (sample % 48000) / 48000);

    public MadeUpMicrophone PlugIn()
    {
        Gone = false;
        options.Microphone = _ =>
        {
            if (Gone) return null;
            Open++;
            return this;
        };
        return this;
    }

    public void PullOut() => Gone = true;

    public int Read(Span<float> samples)
    {
        for (var i = 0; i < Block; i++) samples[i] = Gone ? 0 : Sound(Heard++);
        return Block;
    }

    public void Dispose() => Open--;
}
