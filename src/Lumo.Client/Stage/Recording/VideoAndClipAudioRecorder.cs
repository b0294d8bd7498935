namespace Lumo;

/// <summary>Hands the sound of a recording to the film, and keeps it for a clip of its own.</summary>
public class VideoAndClipAudioRecorder(int sampleRate, int channelCount, MovieWriter videoRecorder, MediaClock clock)
{
    /// <summary>In the pieces in which it came: room for a whole film at once would hold up its first frame.</summary>
    readonly List<float[]> audioBuffer = [];

    /// <summary>On the sound thread.</summary>
    public void CommitSamples(float[] sampleBuffer, long timestamp)
    {
        videoRecorder.AddSound(sampleBuffer, clock.Now);
        audioBuffer.Add([.. sampleBuffer]);
    }

    /// <summary>
    /// From any thread, once no samples can come any more; a long recording takes its time. None when there was no sound.
    /// </summary>
    public SoundClip? FinishWriting()
    {
        var name = $"recording_{DateTime.Now:yyyy_MM_dd_HH_mm_ss_fff}";
        float[] samples = [.. audioBuffer.SelectMany(piece => piece)];
        return samples.Length == 0 ? null : SoundClip.FromSamples(name, samples, channelCount, sampleRate);
    }
}
