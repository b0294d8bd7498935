namespace Lumo;

public partial class HttpManager
{
    internal static partial void OnSignInRefused(bool isElsewhere)
    {
        if (isElsewhere) LumoNetworkManager.Instance.OnOtherDeviceLogin();
        else LumoNetworkManager.Instance.OnSignInRefused();
    }
}
