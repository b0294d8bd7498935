using Lumo.App.Notice;
using Lumo.NativeServices;

namespace Lumo.App;

public class NoticeOfficialPanel : NoticePanel
{
    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.NOTICE_OFFICIALPANEL_OPEN, "time_period", () => $"{DateTime.Now.Hour}");
    }

    protected override void MarkSeen(NoticeManager notices) => notices.WatchOfficalNotice();
}
