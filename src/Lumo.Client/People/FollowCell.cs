using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>A person, and whether the user follows them. In a list of friends it ends the friendship instead.</summary>
public class FollowCell : PersonRow
{
    const string Questions = LocaleKey.FollowCell_AtFirstFrame_AddListener_ShowDialog2Buttons;
    const int AboutMutual = 4, AboutFriend = 8;

    public RichLabel introduce;
    public SceneObject? spaceBox;
    public Button followButton, cancelFollowButton, eachFollowButton;
    public Button? cancalFriendButton;

    protected UIScrollView scroller;
    protected UIScrollViewData scrollViewData;

    FollowButtons _follow;
    bool _isFriendPanel;

    /// <param name="isRemind">The row stands in a list of friends.</param>
    public virtual void SetData(
        FansFeedData data, WebTextureLoader textureLoader, UIScrollViewControllerBase controller, bool isRemind)
    {
        _isFriendPanel = isRemind;
        Show(data.user, textureLoader);
    }

    /// <summary>Lets the row leave its list.</summary>
    public void SetData(UIScrollView scroller, UIScrollViewData scrollViewData) =>
        (this.scroller, this.scrollViewData) = (scroller, scrollViewData);

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        introduce.Text = person.intro ?? "";
        introduce.Object.Active = !string.IsNullOrEmpty(person.intro);
        if (spaceBox) spaceBox.Active = introduce.Object.Active;

        _follow.Show(person);
        if (_isFriendPanel) HideFollowButtons();
        if (cancalFriendButton) cancalFriendButton.Object.Active = _isFriendPanel;
        ShowBadge(_isFriendPanel ? person.friendshipLevel : 0, profileName.Node.Parent!);
        if (_isFriendPanel && person.friendshipLevel < 1) Leave();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _follow = new(followButton, cancelFollowButton, eachFollowButton, "people", Questions, mutualQuestion: AboutMutual);
        if (cancalFriendButton) cancalFriendButton.Clicked.Add(EndFriendship);
    }

    protected void HideFollowButtons() =>
        followButton.Object.Active = cancelFollowButton.Object.Active = eachFollowButton.Object.Active = false;

    async Task EndFriendship()
    {
        var friend = Person!.id;
        if (await UIDialogManager.Instance.Ask(Questions, AboutFriend)) await Friendships.End(friend);
    }

    void Leave()
    {
        scroller.RemoveScrollViewData(scrollViewData);
        scroller.RefreshInPlaceLoadIfEmpty();
    }
}
