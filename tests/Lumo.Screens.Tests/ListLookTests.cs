/*
 * Visits the lists of the program one after another and checks what they show when loading fails
 * and when there is nothing to load. A row of the table gives the way from the home tab, the path
 * to disturb and the text expected for an empty answer. For a row the path first fails, which must
 * bring up a retry button inside the list, and then answers empty, which must bring up the text.
 * The panels opened on the way are popped again before the next row.
 */
using Lumo.App.Panel;
using Lumo.App.Tool;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class ListLookTests : FeedTest
{
    const string Trending = "Nothing is trending yet", NoPosts = "No posts yet", Nothing = "Nothing here";

    /// <summary>How a person comes to a list, what it asks the backend for, and what it says when that has nothing.</summary>
    static readonly (string Way, string Path, string Empty)[] Lists =
    [
        ("tap square", "/stream/recommend/list", NoPosts),
        ("tap square\ntap FollowingTab", "/stream/following/list", "Follow somebody and their posts appear here."),
        ("tap square\ntap NewestTab", "/stream/newest/list", NoPosts),
        ("tap square\ntap btn2Search", "/stream/topic/trending", Trending),
        ("tap searchAddFriendButton\ntype a\nkey enter", "/search/user", "Nobody by that name"),
        ("tap information", "/stream/user/list", "The first one appears here."),
        ("tap information\ntap UserCenterTopCell/friendButton", "/friend/list", "No friends yet"),
        ("tap information\ntap UserCenterTopCell/followerButton", "/user/follow*", "No followers yet"),
        ("tap information\ntap UserCenterTopCell/followingButton", "/user/follow*", "Nobody here yet"),
        ("tap noticeButton\ntap followButton", "/notice/list", "No new followers"),
        ("tap noticeButton\ntap remindButton", "/notice/list", "Nobody mentioned you yet"),
        ("tap noticeButton\ntap addFriendButton", "/friend/applies", "No friend requests"),
        ("tap noticeButton\ntap officalButton", "/notice/official/list", "No news yet"),
        ("tap tabbedNavigator/shop\ntap category", "/mall/categories", Nothing),
        ("tap tabbedNavigator/shop\ntap roleSuit", "/body/suit/list/mall", Nothing),
        ("tap playerRoleButton\ntap faceButton\ntap FaceRegion[2]", "/list/panel/avatar/AMD", Nothing),
    ];

    [Fact]
    public void Every_list_says_why_it_shows_nothing_and_offers_to_try_again()
    {
        // The expected texts in the table are English.
        Settings.Set("language", "en");
        StartApp();
        Reach(ScreenName.MainPanel);
        // Some entries of the home tab stay locked until the avatar has loaded, and the last way
        // in the table starts from it.
        Play("wait gone charLoadingIcon");
        foreach (var (way, path, empty) in Lists)
        {
            Play("tap tabbedNavigator/home");
            // Set before the way is walked, so that the list's first load already fails.
            var rule = Server.Switches.Add(new(path, Outcome.Fail));
            Play($"{way}\nwait errorContents/retryButton");
            // The failure has to be told in the list itself and not by the general connection
            // message as well.
            Assert.NotEqual(LumoNetError.ConnectionUnstable, SceneObject.First<Messagebox>().OrNull()?.messageText.Text);
            // The failure is lifted before the empty answer is set for the same path, so the two
            // rules never compete.
            rule.Dispose();
            using (Server.Switches.Add(new(path, Outcome.Empty))) Play($"tap errorContents/retryButton\nwait text \"{empty}\"");
            while (Panels.Panels.Count > 1)
            {
                // A pop waits for a running change of panels and for the loading dialog to end.
                // Ways that only switch tabs leave one panel, and the loop does nothing.
                Until(() => !Panels.PanelChanging && !SceneObject.First<DialogLoading>());
                Panels.PopPanel();
                Until(() => !Panels.PanelChanging);
            }
        }
    }
}
