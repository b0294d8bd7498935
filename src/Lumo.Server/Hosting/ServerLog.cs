namespace Lumo.Server.Hosting;

/// <summary>One file a day. Tokens, codes and keys never go in.</summary>
internal sealed class ServerLog(string folder, ServerOptions options)
{
    /// <summary>Of a day: what fails without end must not fill the disk.</summary>
    const long MostBytes = 50 << 20;

    readonly Lock _file = new();

    public void Write(string text)
    {
        var now = options.Clock.GetLocalNow();
        options.Log?.Invoke(text);
        lock (_file)
        {
            try
            {
                var file = new FileInfo(Path.Combine(folder, $"{now:yyyy-MM-dd}.log"));
                if (!file.Exists || file.Length < MostBytes) File.AppendAllText(file.FullName, $"{now:HH:mm:ss} {text}\n");
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                options.Log?.Invoke($"The log file cannot be written: {failure.Message}");
            }
        }
    }
}
