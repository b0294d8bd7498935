using Lumo.Server;

namespace Lumo.Desktop;

/// <summary>The script lines "offline" and "online", which cut the program off its own backend and end that.</summary>
static class ConnectionVerbs
{
    public static void AddTo(ScriptDriver driver, Task<BackendLink> backend)
    {
        IDisposable? cut = null;
        driver.AddVerb("offline", async _ =>
        {
            var server = (await backend).Server ?? throw new ScriptException("the backend runs in another program");
            cut ??= server.Switches.Add(new("*", Outcome.Drop));
            server.Switches.Do("drop-socket");
        });
        driver.AddVerb("online", _ =>
        {
            cut?.Dispose();
            cut = null;
            return Task.CompletedTask;
        });
    }
}
