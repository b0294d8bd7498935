using Lumo.App.Data;

namespace Lumo;

public partial class OnlineStatus
{
    /// <summary>The last one that the server has taken.</summary>
    public Status CurrentStatus { get; private set; } = Status.OffLine;

    /// <summary>Tells the server what others shall see. Nobody hears of a failure.</summary>
    public async Task ReportOnlineStatus(Status status)
    {
        if (!DataManager.Instance.loggedIn) return;
        if (await HttpManager.Instance.UserOnlineStatus((int)status) is { Ok: true, data: true }) CurrentStatus = status;
    }
}
