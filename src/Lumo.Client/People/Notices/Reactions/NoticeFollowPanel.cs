/*
 * Gives the shared notice panel its analytics event, title and watch mark for follows.
 */
namespace Lumo.App.Notice;

public class NoticeFollowPanel() : NoticePanel(LumoAnalyticConsts.NOTICE_FOLLOWPANEL_OPEN)
{
    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.NoticeFollowPanel_GetPanelDisplayName);

    protected override void MarkSeen(NoticeManager notices) => notices.WatchFollowNotice();
}
