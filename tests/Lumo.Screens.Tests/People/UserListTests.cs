/*
 * Checks the lists of people: follows, fans and friends, and the buttons in their rows. Be decides
 * who speaks to the server by storing that person's token, so a test can act for Ada or Leo and
 * then return to Me. Relations are set up through HttpManager before Open pushes a panel and waits
 * for its rows. UserDataManager holds one shared object per person, and the rows and the asserts
 * are expected to agree on it.
 */
using Lumo.App.Data;
using Lumo.App.Net;
using Lumo.App.Panel;
using Lumo.App.UI;
using Lumo.Server;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.Client.Tests;

public class UserListTests : ClientTest
{
    readonly (long Id, string Token) _me, _ada, _leo;

    /// <summary>
    /// The address is set before the first request, and Be comes before GetUserInfoById because
    /// requests carry the stored token. SignIn makes the phone number from the first letter of the
    /// name: M is 77 and gives 13900000077. A further person therefore needs another initial.
    /// </summary>
    public UserListTests()
    {
        LoadDemo();
        (_me, _ada, _leo) = (SignIn("Me"), SignIn("Ada"), SignIn("Leo"));
        Finish(ServerAddress.Init(ServerType.CN, AppMode.Development));
        Be(_me);
        DataManager.Instance.userInfo = Finish(HttpManager.Instance.GetUserInfoById($"{_me.Id}")).data;
    }

    static HttpManager Http => HttpManager.Instance;

    /// <summary>
    /// The list of whichever panel is on top now. Pushing another panel changes what this returns.
    /// </summary>
    static UIScrollView List => UIPanelManager.Instance.currentPanel!.InChildren<UIScrollView>()!;

    [Fact]
    public void A_relation_changed_in_one_row_is_the_same_everywhere()
    {
        // Me follows Ada and Leo, and Ada follows Me. That makes isFollowing 2 for Ada, who has
        // one follower, while Me follows two.
        Finish(Http.Follow(_ada.Id));
        Finish(Http.Follow(_leo.Id));
        Be(_ada);
        Finish(Http.Follow(_me.Id));
        Be(_me);
        Open(ScreenName.FollowPanel);
        var (ada, me) = (User(_ada), User(_me));
        Play("wait text \"People I follow\"\npicture follows");
        Assert.Equal((2, 1, 2), (ada.isFollowing, ada.followerCount, me.followingCount));

        Play("tap SearchUserCell[2]/followButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        Assert.Equal(2, ada.isFollowing);
        Play("tap SearchUserCell[2]/followButton\ntap PopupDialog2Buttons/button2");
        Until(() => ada.isFollowing == 0);
        Assert.Equal((0, 1), (ada.followerCount, me.followingCount));
        Play("picture follows-one-less\ntap SearchUserCell[2]/followButton");
        Until(() => ada.isFollowing == 2);

        Play("tap SearchUserCell[2]/friendButton\nwait text Requested\nwait 0.3\ntap SearchUserCell[2]/friendButton");
        Play("tap PopupDialog2Buttons/button2\nwait gone text Requested");
        Assert.Equal(FriendApplyStatus.None, ada.friendApplyStatus);
    }

    [Fact]
    public void Before_unfollowing_each_is_asked_about_as_they_are()
    {
        // Ada is followed by Me and follows Leo, so she is the row in Leo's list of fans, with a
        // relation that goes one way.
        Finish(Http.Follow(_ada.Id));
        Be(_ada);
        Finish(Http.Follow(_leo.Id));
        Be(_me);
        Open(ScreenName.FansPanel, _leo.Id);
        Play("tap cancelFollowButton\nwait text \"Stop following this person?\"\ntap PopupDialog2Buttons/button1");

        // Changes only the client's data, without a request. The open row must take it up and show
        // the button and the question for a mutual follow.
        UserDataManager.Instance.UpdateData(new() { id = _ada.Id, isFollowing = 2 });
        Play("tap eachFollowButton\nwait text \"You follow each other. Unfollow anyway?\"\ntap PopupDialog2Buttons/button1");
    }

    [Fact]
    public void Rows_that_come_while_another_page_covers_their_list_are_there_afterwards()
    {
        Be(_ada);
        Finish(Http.Follow(_leo.Id));
        Be(_me);
        var panels = UIPanelManager.Instance;
        UIScrollView list;
        using (Server.Switches.Add(new("/user/followers", Outcome.Hold)))
        {
            panels.PushPanel(ScreenName.FansPanel, _leo.Id);
            Until(() => !panels.PanelChanging && List.loading);
            // Kept in a variable, since List means the black list's panel once that is pushed.
            list = List;
            panels.PushPanel(ScreenName.UserBlackListPanel, $"{_me.Id}");
            // The answer is let go only when the first list is inactive, so its one row arrives
            // while nobody sees it.
            Until(() => !list.Object.ActiveInScene && !panels.PanelChanging);
        }

        Until(() => list.dataList.Count == 1);
        Play("key back\nwait FollowCell\nwait text \"Ada\"");
    }

    [Fact]
    public void A_refused_request_shows_what_the_server_knows()
    {
        Finish(Http.Follow(_ada.Id));
        Open(ScreenName.FollowPanel);
        // The friendship begins after the page was loaded, so the row still offers a request that
        // the server refuses. The refusal must end in the true state and not in an error.
        Befriend(_ada);

        Play("tap friendButton\nwait text Friends");

        Assert.Equal((FriendApplyStatus.Friends, 1), (User(_ada).friendApplyStatus, User(_ada).friendshipLevel));
        Assert.True(List.InChildren<Intimacy>());
    }

    [Fact]
    public void A_friendship_that_ends_takes_its_row_along()
    {
        Befriend(_ada);
        Befriend(_leo);
        Open(ScreenName.FriendPanel);
        Picture("friends");
        var portrait = List.InChildren<FriendCell>()!.profilePicture.Texture;
        Assert.Same(UIDefaultResources.Instance.defaultProfileHead, portrait);

        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        // Declining keeps both rows. Agreeing takes Ada's away and then Leo's, and the hint for an
        // empty list appears.
        Assert.Equal(2, List.dataList.Count);
        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button2\nwait gone text Ada");
        Assert.Single(List.dataList);
        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button2\nwait emptyInfo\npicture friends-none");
        Assert.Equal((0, 0), (User(_leo).friendshipLevel, User(_leo).friendApplyStatus));
    }

    static UserDataSingleInstanced User((long Id, string) person) => UserDataManager.Instance.GetData(person.Id)!;

    static void Be((long, string Token) person) => Prefs.Set(LocalDataStore.UserTokenKey, person.Token);

    (long, string) SignIn(string name) => Server.Switches.SignIn($"13900000{(int)name[0]:000}", name);

    /// <summary>
    /// A friendship takes a request from both sides: the other person asks first and Me answers
    /// with the same call. Me is the one signed in afterwards.
    /// </summary>
    void Befriend((long Id, string) other)
    {
        Be(other);
        Finish(Http.AddFriend(_me.Id));
        Be(_me);
        Finish(Http.AddFriend(other.Id));
    }

    /// <summary>
    /// Fetches the player's own data again, as the follows made before it changed the counts.
    /// Without whose, the list is the player's own. It waits for at least one row, so a list that
    /// stays empty cannot be opened this way.
    /// </summary>
    void Open(string panel, long? whose = null)
    {
        UserDataManager.Instance.UpdateData(UserDataForUpdate.From(Finish(Http.GetUserInfoById($"{_me.Id}")).data!));
        UIPanelManager.Instance.PushPanel(panel, whose ?? _me.Id);
        Until(() => List.dataList.Count > 0 && !List.loading);
    }
}
