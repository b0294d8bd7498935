using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>Pictures of what is going on, which lead there.</summary>
public class NoticeBannerPanel : MainPanelBase
{
    public override void OnLoad(object? parent) => LumoAnalyticService.Instance.LogEvent(
        LumoAnalyticConsts.NOTICE_OFFICIALPANEL_OPEN, "time_period", () => $"{DateTime.Now.Hour}");
}
