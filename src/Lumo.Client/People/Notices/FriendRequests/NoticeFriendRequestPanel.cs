using Lumo.App.Notice;

namespace Lumo.App;

public class NoticeFriendRequestPanel : NoticePanel
{
    public UIScrollView scrollView;

    /// <summary>Who has been blocked on the page above has nothing to ask any more.</summary>
    public override void OnBeforeEnter()
    {
        var blocked = scrollView.dataList.RemoveAll(
            entry => entry.data is FriendRequestFeedData { applicant.userBlockStatus: > 0 });
        if (blocked > 0) scrollView.RefreshInPlaceLoadIfEmpty();
    }

    protected override void MarkSeen(NoticeManager notices) => notices.WatchFriendRequestNotice();
}
