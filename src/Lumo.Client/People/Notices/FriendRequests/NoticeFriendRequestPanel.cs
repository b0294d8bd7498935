/*
 * Tells NoticeManager that the friend requests are seen, which zeroes their count.
 */
using Lumo.App.Notice;

namespace Lumo.App;

public class NoticeFriendRequestPanel : NoticePanel
{
    protected override void MarkSeen(NoticeManager notices) => notices.WatchFriendRequestNotice();
}
