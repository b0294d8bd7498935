using Lumo.App.Update;

namespace Lumo;

public partial class HttpManager
{
    private static partial Task<bool> ProcessUpdate(WebCall reply) => AppUpdater.ProcessUpdate(reply);
}
