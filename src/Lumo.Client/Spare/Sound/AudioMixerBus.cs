namespace Lumo.App;

/// <summary>The sum of the sounds in one buffer. Only the sound thread touches it.</summary>
public class AudioMixerBus : Singleton<AudioMixerBus>
{
    float[] _mixedData = [];

    /// <summary>Empties the sum. All buffers have the length of the first.</summary>
    public void StartMixSession(int dataLength)
    {
        if (_mixedData.Length == 0) _mixedData = new float[dataLength];
        else _mixedData.AsSpan().Clear();
    }

    public void MixAudio(ReadOnlySpan<float> audioData)
    {
        for (var i = 0; i < Math.Min(audioData.Length, _mixedData.Length); i++)
            _mixedData[i] = Math.Clamp(_mixedData[i] + audioData[i], -1, 1);
    }

    public float[] GetMixedData() => _mixedData;
}
