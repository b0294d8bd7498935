namespace Lumo;

public partial class HttpManager
{
    internal static partial void OnSignInRefused() => LumoNetworkManager.Instance.OnSignInRefused();
}
