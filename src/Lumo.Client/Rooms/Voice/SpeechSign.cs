namespace Lumo;

/// <summary>Tells speech from silence. It hears on any thread and is asked once a frame.</summary>
sealed class SpeechSign
{
    const float Loud = 0.01f, PauseSeconds = 0.5f;

    volatile bool _loud;
    float _rest;

    public void Hear(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples) sum += sample * sample;
        if (sum > Loud * Loud * samples.Length) _loud = true;
    }

    /// <summary>Short pauses between words are speech too.</summary>
    public bool Speaks()
    {
        _rest = _loud ? PauseSeconds : Math.Max(0, _rest - Clock.Delta);
        _loud = false;
        return _rest > 0;
    }
}
