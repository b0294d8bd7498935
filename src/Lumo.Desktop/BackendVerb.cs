using Lumo.App.Data;
using Lumo.Server;

namespace Lumo.Desktop;

/// <summary>The script line <c>backend ACTION VALUE</c>: does one of the backend's actions for trying things out.</summary>
sealed class BackendVerb
{
    volatile LumoServer? _server;

    public void Take(LumoServer server) => _server = server;

    public void AddTo(ScriptDriver driver) => driver.AddVerb("backend", async line =>
    {
        var (action, value) = (line.Word("the action"), line.Rest());
        await driver.Until(() => _server == null ? "the backend does not run in this program" : null);
        _server!.Switches.Do(action, value == "me" ? $"{DataManager.Instance.userInfo?.id}" : value);
    });
}
