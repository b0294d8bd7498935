/*
 * Shows a follower with two sets of buttons, one for following and one for friendship. Both are
 * set again in OnPersonChanged, so they keep up with the shared record, and their clicks act on
 * the person shown.
 */
using Lumo.App.Data;

namespace Lumo.App.Notice;

/// <summary>A new follower, whom the user can follow back or ask for friendship.</summary>
public class NoticeFollowCell : NoticeCellView
{
    const int AboutMutual = 4;

    public Button cellButton;
    public Button followButton, cancelButton, eachFollowButton;
    public Button addButton, waitButton, addcancelButton;

    FollowButtons _follow;

    protected override void OnCreated()
    {
        base.OnCreated();
        _follow = new(followButton, cancelButton, eachFollowButton, "notices",
            LocaleKey.NoticeFollowCell_AtFirstFrame_AddListener_ShowDialog2Buttons, mutualQuestion: AboutMutual);
        cellButton.Clicked.Add(OpenProfile);
        foreach (var button in (Button[])[addButton, waitButton, addcancelButton]) button.Clicked.Add(AddFriendEvent);
    }

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        _follow.Show(person);
        // On the user's own row, or with a block in either direction, -1 takes the place of the
        // state, so that none of the three friend buttons shows.
        var relation = IsMe || person.userBlockStatus != 0 ? -1 : person.friendApplyStatus;
        addButton.Object.Active = relation == FriendApplyStatus.None;
        waitButton.Object.Active = relation == FriendApplyStatus.Requested;
        addcancelButton.Object.Active = relation == FriendApplyStatus.Friends;
    }

    Task AddFriendEvent() =>
        Friendships.Change(Person!, LocaleKey.NoticeFollowCell_AddFriendEvent_ShowDialog2Buttons);
}
