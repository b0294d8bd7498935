namespace Lumo.Engine;

/// <summary>One picture and the sound that is heard while it shows. Its buffers are used again.</summary>
sealed record VideoFrame(byte[] Pixels, byte[] Sound)
{
    /// <summary>Counted from the start of the video.</summary>
    public int Number { get; set; }
}
