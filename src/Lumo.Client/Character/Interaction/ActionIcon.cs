/*
 * Show numbers each wish; hiding acts at once, while showing runs Load, which reads the avatar's
 * line and interaction data, waits for picture and avatar, and applies the result only if its
 * number is still the latest. Load also records in _leaves what a tap will mean, and Accept
 * follows that to Leave or Join. Join walks the own avatar over and agrees to the invitation in a
 * callback, so it checks again there that the invitation still stands. The texture cache is shared
 * by all icons, and each icon gives back the reference it holds.
 */
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.Interaction;

/// <summary>
/// The icon over an avatar that invites the user. Over the own one it ends walking hand in hand. The last wish to show or
/// hide it counts, also while a picture is loading.
/// </summary>
sealed class ActionIcon(InteractionPlayerController avatar)
{
    const float PictureScale = 1.1f, FriendScale = 0.8f;

    static readonly WebTextureLoader Pictures = new(16);

    /// <summary>
    /// Goes up on hiding too: if Show(true) makes it 1 and Show(false) makes it 2, the load that
    /// carries 1 finds a mismatch and drops its picture.
    /// </summary>
    int _wish;
    bool _accepting, _leaves;
    Texture? _picture;

    static ActionIcon() => Loop.OnReset(Pictures.CleanCache);

    public void Show(bool on)
    {
        var wish = ++_wish;
        if (on) Load(wish).Forget();
        else Apply(false);
    }

    /// <summary>A tap: goes there and takes part, or lets go of the line of people.</summary>
    public async Task Accept()
    {
        // Comes before the guard, so a repeated tap also halts the stick while the first one is
        // still being handled.
        JoyStick.HaltCurrent();
        if (_accepting) return;
        _accepting = true;
        try
        {
            if (_leaves) await Leave();
            else await Join();
        }
        finally
        {
            _accepting = false;
        }
    }

    async Task Load(int wish)
    {
        var (url, icon) = ("", avatar.wiTrackIconController);
        if (!icon) return;
        // True only for a member who follows; a leader's icon is chosen from the interaction data
        // like that of somebody in no line.
        var inLine = StatefulMultiManager.Instance.CheckInTeam(avatar.CharaCon.UserId, out var team)
            && !team.IsLedBy(avatar.CharaCon.UserId);
        var befriends = !inLine && avatar.interactionData.animationType == AnimationType.add_friend_action;
        if (inLine) url = team!.actionItemSimplePb.Thumbnail;
        else if (!befriends) url = avatar.interactionData.actionReq?.ActionItem.Thumbnail ?? "";

        var picture = await Pictures.GetTexture(url);
        while (avatar && avatar.CharaCon.IsLoading) await Wait.Frame();
        if (wish != _wish || !avatar || !icon)
        {
            // This picture never reached _picture, so GiveBack would not release it.
            Pictures.UnrefTexture(picture);
            return;
        }

        // Must come before _picture is overwritten, or the reference to the former picture would
        // be lost.
        GiveBack();
        (_leaves, _picture, icon.trackIconBackground) = (inLine, picture, picture);
        icon.trackIcon = picture ? null : Assets.Named<Sprite>(befriends ? "user-plus" : "handshake");
        icon.SetScalePercent(befriends ? FriendScale : PictureScale);
        icon.ToggleTerminateIcon(inLine);
        icon.spriteIndicatorButtonCallBack = avatar.DidClickWayPointCallBack;
        Apply(true);
    }

    void Apply(bool on)
    {
        if (!on) GiveBack();
        avatar.Track(on);
        if (on) CharacterBubbleManager.Instance.AddActionIcon(avatar.CharaCon.UserId);
        else CharacterBubbleManager.Instance.RemoveActionIcon(avatar.CharaCon.UserId);
    }

    void GiveBack()
    {
        Pictures.UnrefTexture(_picture);
        // Cleared so that hiding twice does not release the same picture twice.
        _picture = null;
    }

    async Task Leave()
    {
        if (StatefulMultiManager.Instance.CheckInTeam(avatar.CharaCon.UserId, out var team))
            await LumoNetworkManager.Instance.CancelAction(0, team.teamID);
        Show(false);
    }

    async Task Join()
    {
        var (world, characters) = (WorldManager.Instance, CharacterManager.Instance);
        if (characters.GetController().OrNull() is not { } own) return;
        if (world.GetPlayer((ulong)own.UserId)?.pathfindTarget == avatar) return;
        // The own user leaves their present line before taking up another invitation; the avatar
        // may vanish during this wait, hence the check after it.
        if (StatefulMultiManager.Instance.CheckInTeam(own.UserId, out var team))
            await LumoNetworkManager.Instance.CancelAction(0, team.teamID);
        if (!avatar || avatar.interactionData.EventId is not (> 0 and var invitation)) return;

        // The avatar itself finds out a frame later that it is over.
        if (world.GetActionByEventID(invitation) == null) return;

        var offersHand = avatar.interactionData.animationType == AnimationType.hold_hand_action;
        world.SetPathFind(offersHand ? LastInLine() : avatar, () =>
        {
            // The avatar may have gone or begun another event since the walk was set up.
            if (!avatar || avatar.interactionData.EventId != invitation) return;
            Show(false);
            LumoNetworkManager.Instance.AgreeActionInvite(invitation, 0);
        });
        characters.RegisterUpdateCharacter(own);
    }

    /// <summary>Who joins a line takes the hand of its last one.</summary>
    InteractionPlayerController LastInLine()
    {
        if (!StatefulMultiManager.Instance.CheckInTeam(avatar.CharaCon.UserId, out var team)) return avatar;
        var last = CharacterManager.Instance.GetController(team.Members[^1]).OrNull()?.interactionController;
        return last.OrNull() ?? avatar;
    }
}
