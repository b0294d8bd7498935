using Lumo.App.Notice;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>What the service has to tell, and in the other tab what is going on.</summary>
public class NoticeOfficialPanel : NoticePanel
{
    public Toggle newsToggle, bannersToggle;
    public SceneObject news;
    public NoticeBannerPanel banners;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.NOTICE_OFFICIALPANEL_OPEN, "time_period", () => $"{DateTime.Now.Hour}");

        // A list loads when it is first seen.
        newsToggle.Changed.Add(on => news.Active = on);
        bannersToggle.Changed.Add(on =>
        {
            banners.Object.Active = on;
            if (on) banners.OnLoad(this);
        });
    }

    protected override void MarkSeen(NoticeManager notices) => notices.WatchOfficalNotice();
}
