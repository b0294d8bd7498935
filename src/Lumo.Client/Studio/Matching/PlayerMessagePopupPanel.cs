/*
 * Slides in a card about one player and closes it when a countdown runs out. OnLoad and
 * RefreshData both lead to Show, which fills in the texts at once and then waits for the follow
 * state and the picture separately. The card can pass to another player meanwhile, so after
 * waiting each of them compares _player with its own argument and drops a late answer. The panel
 * listens to one relation at a time and stops listening when the player changes or the panel is
 * destroyed.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.App.UI;
using Lumo.Character;

namespace Lumo;

/// <summary>Who somebody in the room is. It closes by itself.</summary>
public class PlayerMessagePopupPanel : BasePopupPanel
{
    const float _maxAliveTime = 3, _minAliveTime = 1;

    public RectNode sidePanel;
    public RawImageControl playerAvatar;
    public Button followButton, cancelfollowButton, eachFollowButton;
    public RichLabel introduceText, playerName;
    public string defaultIntroduce = "";
    public Color defaultColor, introduceColor;

    readonly UIObjectAnimationHelper _slides = new();
    readonly SingleInstancedDataOnChange<UserDataSingleInstanced> _changed;
    FollowButtons _follow;
    UserDataSingleInstanced? _relation;
    LumoPlayer? _player;
    float _remainingTime = _maxAliveTime;

    public PlayerMessagePopupPanel() => _changed = OnRelationChanged;

    public override void OnLoad(object? data)
    {
        _slides.PrepareForUIAnimation(sidePanel.Object);
        _follow = new(followButton, cancelfollowButton, eachFollowButton, "match",
            LocaleKey.PlayerMessagePopupPanel_OnLoad_AddListener_ShowDialog2Buttons, followingQuestion: 4);
        if (data is LumoPlayer player) Show(player).Forget();
    }

    /// <summary>Another player takes the card; the same one, or none, lets it close soon.</summary>
    public void RefreshData(LumoPlayer? player)
    {
        // Min only ever shortens the wait: with 2.5 seconds left it drops to 1, with 0.4 left it
        // stays at 0.4.
        if (player == null || player.playerId == _player?.playerId)
            _remainingTime = Math.Min(_remainingTime, _minAliveTime);
        else Show(player).Forget();
    }

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        _slides.PlayEnterAnimation(
            sidePanel.Object, UIObjectAnimationHelper.Right, () => Popups.OnEnterAnimationFinished(this));
    }

    public override void StartExitAnimation() => _slides.PlayExitAnimation(
        sidePanel.Object, UIObjectAnimationHelper.Right, () => Popups.OnExitAnimationFinished(this));

    protected override void OnFrame()
    {
        // While a question about following is open, the card waits for the answer.
        if (isPopping || Dialogs.dialogPresent) return;
        _remainingTime -= Clock.Delta;
        if (_remainingTime <= 0) Close();
    }

    protected override void OnDestroyed() => _relation?.UnsubscribeChangeEvent(_changed);

    async Task Show(LumoPlayer player)
    {
        (_player, _remainingTime) = (player, _maxAliveTime);
        var hasIntroduction = !string.IsNullOrEmpty(player.playerIntroduce);
        playerName.Text = player.playerName ?? "";
        introduceText.Text = hasIntroduction ? player.playerIntroduce! : Locale.GetText(defaultIntroduce);
        introduceText.Color = hasIntroduction ? introduceColor : defaultColor;
        playerAvatar.Texture = UIDefaultResources.Instance.defaultProfileHead;
        // All three stay hidden until a relation is known, and for the user's own card they stay
        // hidden.
        followButton.Object.Active = cancelfollowButton.Object.Active = eachFollowButton.Object.Active = false;
        // OnRelationChanged writes into whoever is in _player now, so a late change of the former
        // player would otherwise end up in the new one's followState.
        _relation?.UnsubscribeChangeEvent(_changed);
        if (player.playerId != CharacterManager.OwnId) ShowRelation(player).Forget();
        var picture = await RoomManager.Instance.RoomTextureLoader.GetTexture(player.playerAvatar ?? "");
        if (this && _player == player && picture) playerAvatar.Texture = picture;
    }

    async Task ShowRelation(LumoPlayer player)
    {
        // A negative state means not known yet. The answer is kept on the player, so showing the
        // same object again needs no request; a failed request leaves it negative and the buttons
        // hidden.
        if (player.followState < 0 && await HttpManager.Instance.GetFollowStatus([player.playerId])
            is { Ok: true, data: [var answer, ..] }) player.followState = answer.status;
        if (!this || _player != player || player.followState < 0) return;
        // If the card goes from A to B and back to A while requests run, two calls for A can get
        // this far. Unsubscribing first keeps a single subscription.
        _relation?.UnsubscribeChangeEvent(_changed);
        _relation = UserDataManager.Instance.UpdateData(new() { id = player.playerId, isFollowing = player.followState })!;
        _relation.SubscribeChangeEvent(_changed);
        // Shows the present state right away instead of waiting for the first change.
        OnRelationChanged(_relation);
    }

    void OnRelationChanged(UserDataSingleInstanced relation)
    {
        _follow.Show(relation);
        _player?.followState = relation.isFollowing;
    }
}
