/*
 * Shows one friend request and lets the user accept or decline it. SetData binds the cell to a
 * row, and the buttons, wired in OnCreated, lead to Answer, which sends the decision and then
 * writes the outcome into the request or drops the row from the list. RefreshCellView draws from
 * the request alone, so a new status has to be written there first. OnPersonChanged can settle an
 * open request as well, when the friendship level shows that the two are friends.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Notice;

/// <summary>A friend request, and what has become of it.</summary>
public class NoticeFriendRequestCell : PersonRow
{
    const string Question = LocaleKey.NoticeFriendRequestCell_AtFirstFrame_AddListener_ShowDialog2Buttons;

    /// <summary>It has been withdrawn, or settled somewhere else.</summary>
    static readonly string[] Gone = [LumoNetCode.RequestGone, LumoNetCode.RelationChanged];

    public RawImageControl profileHead;
    public RichLabel requestDescription, requestTime;
    public Button rejectButton, acceptButton;
    public Label requestStatusText;

    UIScrollViewData _data;
    UIScrollView _uIScrollView;

    protected override RawImageControl Portrait => profileHead;

    FriendRequestFeedData Row => (FriendRequestFeedData)_data.data!;

    /// <summary>
    /// Row reads _data, so the entry is stored before anything is drawn.
    /// </summary>
    public void SetData(UIScrollViewData entry, WebTextureLoader pictures, UIScrollView list)
    {
        (_data, _uIScrollView) = (entry, list);
        requestTime.Text = Row.time;
        RefreshCellView();
        Show(Row.userDataSingleInstanced, pictures);
    }

    public override void RefreshCellView()
    {
        var status = Row.request.applyStatus;
        rejectButton.Object.Active = acceptButton.Object.Active = status == FriendRequestData.Open;
        requestStatusText.Object.Active = status != FriendRequestData.Open;
        // Closed, like any status without a case of its own, gets text2. An open request gets it
        // too, but its label is hidden.
        requestStatusText.Text = Locale.GetText(status switch
        {
            FriendRequestData.Accepted => LocaleKey.NoticeFriendRequestCell_SetData_requestStatusText_text1,
            FriendRequestData.Declined => LocaleKey.NoticeFriendRequestCell_SetData_requestStatusText_text3,
            _ => LocaleKey.NoticeFriendRequestCell_SetData_requestStatusText_text2
        });
    }

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        requestDescription.Text = person.intro ?? "";
        // Only an open request turns into an accepted one. A declined or closed one keeps its
        // status, even at level 1 or above.
        if (person.friendshipLevel < 1 || Row.request.applyStatus != FriendRequestData.Open) return;

        // They have become friends by another way.
        Row.request.applyStatus = FriendRequestData.Accepted;
        RefreshCellView();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        acceptButton.Clicked.Add(() => Answer(_data, _uIScrollView, accept: true));
        rejectButton.Clicked.Add(Reject);
    }

    async Task Reject()
    {
        // Both are taken before the question, as the cell may be bound to another row while the
        // dialog is open.
        var (entry, list) = (_data, _uIScrollView);
        if (await UIDialogManager.Instance.Ask(Question)) await Answer(entry, list, accept: false);
    }

    /// <summary>Static, because the cell may show somebody else by the time the server answers.</summary>
    static async Task Answer(UIScrollViewData entry, UIScrollView list, bool accept)
    {
        var request = ((FriendRequestFeedData)entry.data!).request;
        var dialogs = UIDialogManager.Instance;
        var result = await dialogs.WhileLoading(HttpManager.Instance.ProcessFriendRequest(request.id, accept));
        if (!result.Ok) dialogs.Toast(result.error, 2);
        if (result.Ok)
        {
            request.applyStatus = accept ? FriendRequestData.Accepted : FriendRequestData.Declined;
            // Declining leaves the flag as it was, so a page already marked stale stays so.
            OwnPage.Stale |= accept;
            list.RefreshActiveCellViews();
        }
        else if (Gone.Contains(result.code))
        {
            // Only the codes in Gone remove the row. After another failure the request stays open
            // and can be answered again.
            list.RemoveScrollViewData(entry);
            list.RefreshInPlaceLoadIfEmpty();
        }
    }
}
