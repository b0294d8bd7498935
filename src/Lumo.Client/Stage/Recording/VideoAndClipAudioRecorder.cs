using System.Buffers;

namespace Lumo;

/// <summary>Hands the sound of a recording to the film, and keeps it for a clip of its own.</summary>
public class VideoAndClipAudioRecorder(int sampleRate, int channelCount, MovieWriter videoRecorder, MediaClock clock)
{
    /// <summary>Room for the first minute, so that nothing is allocated while most films are shot.</summary>
    readonly ArrayBufferWriter<float> _audioBuffer = new(60 * sampleRate * channelCount);

    /// <summary>On the sound thread.</summary>
    public void CommitSamples(float[] sampleBuffer, long timestamp)
    {
        videoRecorder.AddSound(sampleBuffer, clock.Now);
        _audioBuffer.Write(sampleBuffer);
    }

    /// <summary>
    /// From any thread, once no samples can come any more; a long recording takes its time. None when there was no sound.
    /// </summary>
    public SoundClip? FinishWriting()
    {
        var name = $"recording_{DateTime.Now:yyyy_MM_dd_HH_mm_ss_fff}";
        var samples = _audioBuffer.WrittenSpan.ToArray();
        return samples.Length == 0 ? null : SoundClip.FromSamples(name, samples, channelCount, sampleRate);
    }
}
