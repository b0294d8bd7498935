/*
 * Gives the shared notice panel its analytics event, title and watch mark for likes.
 */
namespace Lumo.App.Notice;

public class NoticeLikePanel() : NoticePanel(LumoAnalyticConsts.NOTICE_STARPANEL_OPEN)
{
    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.NoticeLikePanel_GetPanelDisplayName);

    protected override void MarkSeen(NoticeManager notices) => notices.WatchStarNotice();
}
