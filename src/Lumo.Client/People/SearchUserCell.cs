using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// A person, with the two relations that the user can have to them. The next useful step stands on a pill; what is
/// reached already is plain text.
/// </summary>
public class SearchUserCell : PersonRow
{
    const string FollowQuestion = LocaleKey.PostCellView_AtFirstFrame_AddListener_ShowDialog2Buttons;

    static readonly string[] FollowKeys =
    [
        LocaleKey.SearchUserCell_UserInfoChanged_followText_text,
        LocaleKey.SearchUserCell_UserInfoChanged_followText_text1,
        LocaleKey.SearchUserCell_UserInfoChanged_followText_text2
    ];

    static readonly string[] FriendKeys =
    [
        LocaleKey.SearchUserCell_UserInfoChanged_friendText_text,
        LocaleKey.SearchUserCell_UserInfoChanged_friendText_text1,
        LocaleKey.SearchUserCell_UserInfoChanged_friendText_text2
    ];

    public RichLabel bio;
    public Node _initimacyPos;
    public LumoButton friendButton, followButton;
    public Label friendText, followText;
    public Color _pendingColor, _friendColor;

    /// <summary>The first key of what is asked before the friendship changes.</summary>
    protected virtual string FriendQuestion => LocaleKey.SearchUserCell_ClickFriend_ShowDialog2Buttons;

    public void SetData(FansFeedData data, WebTextureLoader textureLoader) => Show(data.user, textureLoader);

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        bio.Text = person.intro ?? "";
        bio.Object.Active = false;
        followButton.Object.Active = friendButton.Object.Active = !IsMe && person.userBlockStatus == 0;

        var (follows, friends) = (person.isFollowing != 0, person.friendApplyStatus != FriendApplyStatus.None);
        Paint(followButton, followText, FollowKeys.ElementAtOrDefault(person.isFollowing), !follows, onPill: !follows);
        Paint(friendButton, friendText, FriendKeys.ElementAtOrDefault(person.friendApplyStatus), !friends,
            onPill: follows && !friends);
        ShowBadge(person.friendshipLevel, _initimacyPos);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        followButton.Clicked.Add(ClickFollow);
        friendButton.Clicked.Add(ClickFriend);
    }

    protected virtual Task ClickFriend() => Friendships.Change(Person!, FriendQuestion);

    async Task ClickFollow()
    {
        var person = Person!;
        if (person.isFollowing == 0) await Relations.Follow(person.id, "onclick_follow_people");
        else if (await UIDialogManager.Instance.Ask(FollowQuestion))
            await Relations.Unfollow(person.id, "onclick_unfollow_people");
    }

    /// <param name="invites">The caption names something to do, and no state.</param>
    void Paint(LumoButton button, Label caption, string? key, bool invites, bool onPill)
    {
        if (key == null) return;
        caption.Text = Locale.GetText(key);
        caption.Color = invites ? _friendColor : _pendingColor;
        button.targetGraphics[0]!.Object.Active = onPill;
    }
}
