namespace Lumo.Testing;

public static class Spectrum
{
    const int Rate = 48000;

    /// <summary>How loud one frequency is among the samples: the level of a tone that has it.</summary>
    public static float LevelOf(ReadOnlySpan<float> samples, float frequency)
    {
        var (sine, cosine) = (0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            var (s, c) = Math.SinCos(Math.Tau * frequency * i / Rate);
            sine += samples[i] * s;
            cosine += samples[i] * c;
        }

        return (float)(2 * Math.Sqrt(sine * sine + cosine * cosine) / samples.Length);
    }
}
