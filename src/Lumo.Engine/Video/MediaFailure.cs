namespace Lumo.Engine;

/// <summary>Films and sounds are read and written by ffmpeg. It gave up, or this machine lacks it.</summary>
public class MediaFailure(string message, bool notInstalled = false) : IOException(message)
{
    public bool NotInstalled => notInstalled;
}
