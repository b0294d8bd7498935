/*
 * Gives the shared notice panel its analytics event, title and watch mark for comments.
 */
namespace Lumo.App.Notice;

public class NoticeCommentPanel() : NoticePanel(LumoAnalyticConsts.NOTICE_COMMENTPANEL_OPEN)
{
    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.NoticeCommentPanel_GetPanelDisplayName);

    protected override void MarkSeen(NoticeManager notices) => notices.WatchCommentNotice();
}
