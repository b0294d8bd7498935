using Lumo.App.Data;

namespace Lumo;

public partial class OnlineStatus
{
    const float RetrySeconds = 5;

    /// <summary>The last one that was reported, whether the server has heard of it or not.</summary>
    static Status _wanted;

    /// <summary>The last one that the server has taken.</summary>
    public Status CurrentStatus { get; private set; } = Status.OffLine;

    /// <summary>
    /// Tells the server what others shall see. Nobody hears of a failure: it tries again until the server has heard it, or
    /// something else counts.
    /// </summary>
    public async Task ReportOnlineStatus(Status status)
    {
        _wanted = status;
        while (DataManager.Instance is { loggedIn: true, userInfo: not null } && _wanted == status)
        {
            if (await HttpManager.Instance.UserOnlineStatus((int)status) is { Ok: true, data: true })
            {
                CurrentStatus = status;
                return;
            }

            await Wait.Seconds(RetrySeconds);
        }
    }
}
