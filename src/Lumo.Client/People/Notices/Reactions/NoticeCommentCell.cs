/*
 * Colours the links in a comment notice and decides where a tap leads. A tap on a person's link
 * opens their page, and a tap elsewhere asks the server for the comment first, then pushes the
 * comment panel or the thread panel. If the server says the comment is gone, the data source marks
 * the row as deleted.
 */
using Lumo.App.Panel;
using Lumo.App.User;

namespace Lumo.App.Notice;

/// <summary>Somebody has commented on a post of the user, or answered them. A tap leads there.</summary>
public class NoticeCommentCell : PostNoticeCell, IPointerClick
{
    const int OnPost = 1;
    const string PageSize = "10";

    /// <summary>Of the people who are named in the text.</summary>
    public string linkColor = "";

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    public override void SetData(NoticeCellData row, WebTextureLoader pictures)
    {
        base.SetData(row, pictures);
        message.Text = row.text.Replace("<link=", $"<color={linkColor}><link=").Replace("</link>", "</link></color>");
    }

    public void OnPointerClick(PointerEvent e)
    {
        // The text of a gone notice is not searched for links, so each tap on it ends in the
        // toast. A link id such as "userId=42" opens person 42; one of another form does nothing.
        var link = IsGone ? -1 : message.LinkAt(e.Position);
        if (link < 0) JumpToCommentAsync().Forget();
        else if (message.Info.Links[link].Id.Split('=') is ["userId", var id] && long.TryParse(id, out var userId))
        {
            MarkSeen();
            UserCenterPanel.Visit(userId);
        }
    }

    /// <summary>Asks first whether the comment can still be shown.</summary>
    async Task JumpToCommentAsync()
    {
        if (IsGone)
        {
            Dialogs.Toast(Locale.GetText(LocaleKey.NoticeCommentCell_JumpToCommentAsync_Toast), 2);
            return;
        }

        MarkSeen();
        // Read before the wait, since the cell may show another row when the answer comes.
        var (row, list) = (Row, InParents<NoticeDataSource>()!);
        var (http, panels) = (HttpManager.Instance, UIPanelManager.Instance);
        var (source, comment, isOnPost) = (Notice.sourceId, Notice.subSourceId, Notice.sourceType == OnPost);
        var answer = await Dialogs.WhileLoading(isOnPost
            ? http.GetCommentList("-1", $"{source}", "1", PageSize, comment)
            : http.GetSubCommentList($"{source}", $"{source}", "1", PageSize, comment, -1));
        if (!answer.Ok)
        {
            var isGone = answer.code == LumoNetCode.Gone;
            // In a thread, only the code for gone shows the server's own words.
            Dialogs.Toast(isOnPost || isGone ? answer.error : LumoNetError.ConnectionUnstable, 2);
            if (isGone && list) list.Lose(row);
            return;
        }

        if (isOnPost)
        {
            panels.PushPanel(ScreenName.CommentPanel,
                new CommentPanel.CommentInfo { streamId = source, subSourceId = comment });
            return;
        }

        CommentSubPanel.CommentSubInfo thread = new() { streamId = source, subSourceId = comment };
        panels.PushPanel(ScreenName.CommentSubPanel, (thread, default(CommentDataSource), -1));
    }
}
