namespace Lumo.Server.Hosting;

/// <summary>One file a day. Tokens, codes and keys never go in.</summary>
internal sealed class ServerLog(string folder, ServerOptions options)
{
    readonly Lock _file = new();

    public void Write(string text)
    {
        var now = options.Clock.GetLocalNow();
        options.Log?.Invoke(text);
        lock (_file)
        {
            try
            {
                File.AppendAllText(Path.Combine(folder, $"{now:yyyy-MM-dd}.log"), $"{now:HH:mm:ss} {text}\n");
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                options.Log?.Invoke($"The log file cannot be written: {failure.Message}");
            }
        }
    }
}
