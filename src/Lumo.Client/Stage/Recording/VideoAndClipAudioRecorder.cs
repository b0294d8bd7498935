using System.Runtime.InteropServices;

namespace Lumo;

/// <summary>Hands the sound of a recording to the film, and keeps it for a clip of its own.</summary>
public class VideoAndClipAudioRecorder(int sampleRate, int channelCount, MovieWriter videoRecorder, MediaClock clock)
{
    /// <summary>Seconds for which there is room from the start, so that nothing has to grow during a film.</summary>
    const int UsualMost = 60;

    readonly MemoryStream audioBuffer = new(UsualMost * sampleRate * channelCount * sizeof(float));

    /// <summary>On the sound thread.</summary>
    public void CommitSamples(float[] sampleBuffer, long timestamp)
    {
        videoRecorder.AddSound(sampleBuffer, clock.Now);
        if (audioBuffer.CanWrite) audioBuffer.Write(MemoryMarshal.AsBytes(sampleBuffer.AsSpan()));
    }

    /// <summary>No samples may come any more. None when there was no sound.</summary>
    public SoundClip? FinishWriting()
    {
        var samples = MemoryMarshal.Cast<byte, float>(audioBuffer.GetBuffer().AsSpan(0, (int)audioBuffer.Length));
        audioBuffer.Dispose();
        return samples.IsEmpty ? null : SoundClip.FromSamples(
            $"recording_{DateTime.Now:yyyy_MM_dd_HH_mm_ss_fff}", samples, channelCount, sampleRate);
    }
}
