/*
 * Ties a list row to a shared comment record and turns pointer input into actions on it. Bind
 * fills the row and subscribes to the record, and has to run before a tap or menu can do anything.
 * A press starts a timed wait that opens the menu if nothing has ended it, and the click that
 * follows is then ignored. Deleting goes through the list's source, reporting through a panel.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;
using Lumo.App.User;

namespace Lumo.App;

/// <summary>
/// A comment in a list. A tap goes on with the conversation; a long press or the right button offers to delete or report
/// it.
/// </summary>
public abstract class CommentCellBase : ListCell, IPointerDown, IPointerUp, IPointerClick, IMenuOwner
{
    const double LongPressSeconds = 0.5;

    /// <summary>
    /// Set when a long press has opened the menu, so that the click on release is not taken as a
    /// tap as well. The next press clears it.
    /// </summary>
    bool _isActionTriggered;

    /// <summary>Counts presses and releases, so that a wait can tell whether it is still the same press.</summary>
    int _presses;

    protected CommentDataSingleInstanced? Comment { get; private set; }

    protected UIScrollViewData Entry { get; private set; }

    /// <summary>What fills the list with this row.</summary>
    protected abstract CommentListSource Source { get; }

    static long? OwnId => DataManager.Instance.userInfo?.id;

    public void OnPointerDown(PointerEvent e)
    {
        _isActionTriggered = false;
        // The wait keeps the number of its press. Press 1 released after 0.2 s makes the counter
        // 2, so the wait ends without a menu, even if a new press has made it 3 by then.
        LongPressAction(++_presses).Forget();
    }

    /// <summary>Also when a drag begins.</summary>
    public void OnPointerUp(PointerEvent e) => _presses++;

    public void OnPointerClick(PointerEvent e)
    {
        if (!_isActionTriggered && Comment != null) OnTap();
    }

    /// <summary>
    /// The position is not used, which is why the long press can pass a default one.
    /// </summary>
    public void OnMenuAsked(Vector2 at)
    {
        if (Comment is not { } comment) return;
        var isUnderOwnPost = PostDataManager.Instance.GetData(comment.streamId)?.user.id == OwnId;
        // The number is the text key of the first action, and the others count up from it: 0 is
        // Delete on one's own comment, 1 and 2 are Report and Delete under one's own post, 3 is
        // Report elsewhere.
        var (first, actions) = comment.user.id == OwnId ? (0, new[] { Delete })
            : isUnderOwnPost ? (1, [Report, Delete])
            : (3, [Report]);
        var texts = actions.Select((_, i) => Locale.GetText(KeyOf(first + i))).ToArray();
        UIDialogManager.Instance.ShowPopupActionSheet(texts, new int[texts.Length], chosen =>
        {
            // A negative index runs nothing. The action gets the comment captured when the menu
            // opened, even if the cell has been bound to another since.
            if (chosen >= 0) actions[chosen](comment).Forget();
        });
    }

    protected virtual void OnTap() => ((CommentRow)Entry.data!).Tapped?.Invoke(Comment!);

    /// <summary>What may change while the comment is shown.</summary>
    protected virtual void OnCommentDataChanged(CommentDataSingleInstanced comment)
    {
    }

    protected void Bind(
        UIScrollViewData entry, WebTextureLoader pictures, RawImageControl head, RichLabel name, RichLabel content)
    {
        // Has to come before Comment is replaced, or the old record would go on calling this cell.
        Unbind();
        var comment = ((CommentRow)entry.data!).comment;
        (Entry, Comment) = (entry, comment);
        name.Text = comment.user.name ?? "";
        content.Text = comment.content ?? "";
        head.Load(pictures, comment.user.avatar, UIDefaultResources.Instance.defaultProfileHead);
        comment.SubscribeChangeEvent(OnCommentDataChanged);
        // Subscribing does not call back, so the present state is shown by hand. Name, text and
        // picture are set only in Bind.
        OnCommentDataChanged(comment);
    }

    protected void OpenAuthor() => UserCenterPanel.Visit(Comment!.user.id);

    protected override void OnDestroyed() => Unbind();

    void Unbind() => Comment?.UnsubscribeChangeEvent(OnCommentDataChanged);

    async Task LongPressAction(int press)
    {
        var comment = Comment;
        await Wait.Seconds(LongPressSeconds, real: true);
        // The cell may have been bound to another comment during the wait, so the record is
        // compared as well as the press.
        if (!Running || press != _presses || Comment == null || Comment != comment) return;
        _isActionTriggered = true;
        OnMenuAsked(default);
    }

    /// <summary>
    /// The key starts with the name of the concrete class, so renaming a subclass changes its text
    /// keys. Action 0 has no number at the end.
    /// </summary>
    string KeyOf(int action) =>
        $"{GetType().Name}/LongPressAction/ShowPopupActionSheet{(action == 0 ? "" : action)}";

    Task Delete(CommentDataSingleInstanced comment) => Source.DeleteComment(comment);

    static Task Report(CommentDataSingleInstanced comment)
    {
        var panels = UIPanelManager.Instance;
        // The current panel's name is read before the push, so it is the panel from which the
        // report was opened.
        panels.PushPanel(ScreenName.UserChooseReportPanel, new ReportData
        {
            type = ReportData.Comment,
            sourceId = comment.id,
            accusedId = comment.user.id,
            reporterId = OwnId ?? 0,
            lastPanel = panels.GetCurrentPanelName() ?? ""
        });
        return Task.CompletedTask;
    }
}
