namespace Lumo.App;

/// <summary>The sum of the sounds in one buffer. Only the sound thread touches it.</summary>
public class AudioMixerBus : Singleton<AudioMixerBus>
{
    float[] mixedData = [];

    /// <summary>Empties the sum. All buffers have the length of the first.</summary>
    public void StartMixSession(int dataLength)
    {
        if (mixedData.Length == 0) mixedData = new float[dataLength];
        else mixedData.AsSpan().Clear();
    }

    public void MixAudio(ReadOnlySpan<float> audioData)
    {
        for (var i = 0; i < Math.Min(audioData.Length, mixedData.Length); i++)
            mixedData[i] = Math.Clamp(mixedData[i] + audioData[i], -1, 1);
    }

    public float[] GetMixedData() => mixedData;
}
