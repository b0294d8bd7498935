/*
 * Tests the lists of followed people and friends, and the user data shared behind their rows.
 * Serve and Answer map made-up replies, Open pushes a panel and waits for its rows, and scripts
 * then tap the buttons. The assertions read UserDataManager, because a change made in one row has
 * to reach the single record kept for that user, and the user's own counts as well.
 */
using Lumo.App.Data;
using Lumo.App.Net;
using Lumo.App.Panel;
using Lumo.Server;
using Microsoft.AspNetCore.Http;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.Client.Tests;

public class UserListTests : ClientTest
{
    const int Me = 1, Ada = 11, Leo = 12, Noa = 13;

    public UserListTests()
    {
        LoadDemo();
        Prefs.Set(LocalDataStore.UserTokenKey, Server.Switches.SignIn("13800000000", "Me").Token);
        Finish(ServerAddress.Init(ServerType.CN, AppMode.Development));
        // The user is entered in both managers: as the one signed in, and as a shared record whose
        // counts of 5 and 3 are the starting values for the assertions.
        DataManager.Instance.userInfo = new() { id = Me, name = "Me" };
        UserDataManager.Instance.UpdateData(new() { id = Me, followingCount = 5, friendsCount = 3 });
    }

    static UserDataSingleInstanced User(int id) => UserDataManager.Instance.GetData(id)!;

    [Fact]
    public void A_relation_changed_in_one_row_is_the_same_everywhere()
    {
        // Ada comes without isFollowing and so starts as not followed; followId is the paging key
        // of a row.
        Serve("/user/followings", [
            new { id = Ada, name = "Ada", intro = "Ask me anything", followerCount = 10, followId = 3 },
            new { id = Leo, name = "Leo", isFollowing = 1, friendshipLevel = 2, friendApplyStatus = 2, followId = 2 },
            new { id = Me, name = "Me", followingCount = 5, followId = 1 }]);
        // The reply is the new relation itself: 2 shows as Mutual, 0 as not following.
        Answer("/user/follow/do", "2");
        Answer("/user/follow/cancel", "0");
        Answer("/friend/apply", """{"code":"200","desc":"","data":"sent"}""");
        Open("FollowPanel");
        Assert.Equal("People I follow", Title);
        Picture("follows");

        Play("tap SearchUserCell/followButton\nwait text Mutual");
        // One follow moves two counts: Ada's followers from 10 to 11 and the user's followings
        // from 5 to 6.
        Assert.Equal((2, 11, 6), (User(Ada).isFollowing, User(Ada).followerCount, User(Me).followingCount));
        Play("tap SearchUserCell/friendButton\nwait text Requested\npicture follows-changed");

        // The first button of the dialog backs out and leaves the relation at 2; the second one
        // confirms.
        Play("tap SearchUserCell/followButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        Assert.Equal(2, User(Ada).isFollowing);
        Play("tap SearchUserCell/followButton\ntap PopupDialog2Buttons/button2");
        // The change comes with the server's reply, after the tap has returned, so it has to be
        // awaited.
        Until(() => User(Ada).isFollowing == 0);
        Assert.Equal((0, 10, 5), (User(Ada).isFollowing, User(Ada).followerCount, User(Me).followingCount));
    }

    [Fact]
    public void A_refused_request_shows_what_the_server_knows()
    {
        Serve("/user/followings", [new { id = Ada, name = "Ada", isFollowing = 1, followId = 1 }]);
        // The data of the refusal is JSON inside a text and must be parsed a second time. Its
        // friendStatus 1 ends up as friendApplyStatus 2, and the row shows Friends despite the
        // error code.
        Answer("/friend/apply",
            """{"code":"A1207","desc":"You are friends already","data":"{\"friendStatus\":1,\"friendshipLevel\":2}"}""");
        Open("FollowPanel");

        Play("tap friendButton\nwait text Friends");

        Assert.Equal((2, 2), (User(Ada).friendApplyStatus, User(Ada).friendshipLevel));
        Assert.True(List.InChildren<Intimacy>());
    }

    [Fact]
    public void A_friendship_that_ends_takes_its_row_along()
    {
        Serve("/friend/list", [
            new { id = Ada, friendId = Ada, name = "Ada", friendshipLevel = 1, friendApplyStatus = 2 },
            new { id = Noa, friendId = Noa, name = "Noa", friendshipLevel = 4, friendApplyStatus = 2 }]);
        Answer("/friend/remove", """{"code":"200","data":true}""");
        Open("FriendPanel");
        Picture("friends");

        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        // Backing out of the dialog must leave both rows in place.
        Assert.Equal(2, List.dataList.Count);
        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button2\nwait gone text Ada");
        // The row goes, the user's friends fall from 3 to 2, and Ada's level drops to 0 in the
        // shared record.
        Assert.Equal((1, 2, 0), (List.dataList.Count, User(Me).friendsCount, User(Ada).friendshipLevel));

        // The list now has nothing to load, so removing the last row must bring up the notice for
        // an empty list.
        Serve("/friend/list", []);
        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button2\nwait emptyInfo\npicture friends-none");
    }

    static UIScrollView List => UIPanelManager.Instance.currentPanel!.InChildren<UIScrollView>()!;

    static string Title => ((UserListPanel)UIPanelManager.Instance.currentPanel!).Titletext.Text;

    static void Open(string panel)
    {
        UIPanelManager.Instance.PushPanel(panel, (long)Me);
        // This waits for at least one row, so a panel whose list is served empty can't be opened
        // this way.
        Until(() => List.dataList.Count > 0 && !List.loading);
    }

    /// <summary>One page; those after it are empty.</summary>
    void Serve(string path, object[] people)
    {
        // Lists page by GET with lastId or by POST with a form offset, so both are mapped. An
        // empty or zero cursor means the first page.
        foreach (var method in new[] { "GET", "POST" })
        {
            Server.Switches.Map(method, path, context =>
            {
                var cursor = method == "GET" ? $"{context.Request.Query["lastId"]}" : $"{context.Request.Form["offset"]}";
                return context.Response.WriteAsJsonAsync(cursor is "" or "0" ? people : []);
            });
        }
    }

    /// <summary>
    /// The body goes out as it is, so a test can send a bare value or a whole envelope.
    /// </summary>
    void Answer(string path, string body) =>
        Server.Switches.Map("POST", path, context => context.Response.WriteAsync(body));
}
