namespace Lumo.Engine;

/// <summary>A device with which a <see cref="Microphone"/> hears. Used on the sound thread.</summary>
public interface ISoundInput : IDisposable
{
    /// <summary>Taken away, and nothing has come in its place.</summary>
    bool Gone { get; }

    /// <summary>The samples of one channel that have come since the last call, as far as they fit.</summary>
    /// <returns>How many.</returns>
    int Read(Span<float> samples);
}
