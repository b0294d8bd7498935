using Lumo.NativeServices;

namespace Lumo;

/// <summary>Starts the services of the platform, and sends the push token and the attribution events.</summary>
public partial class ServiceCommon : Singleton<ServiceCommon>
{
    public void SendStartPayEvent(string userId, string orderId, string item, uint amount) =>
        SendPayEvent(LumoAnalyticConsts.APPTRACK_PAY_START, userId, orderId, item, amount);

    public void SendFinishPayEvent(string userId, string orderId, string item, uint amount) =>
        SendPayEvent(LumoAnalyticConsts.APPTRACK_PAY_FINISH, userId, orderId, item, amount);

    static void SendPayEvent(string eventId, string userId, string orderId, string item, uint amount) =>
        LumoAnalyticService.Instance.LogEvent(
            eventId, "userid", () => userId, "orderid", () => orderId, "item", () => item, "amount", () => $"{amount}");
}
