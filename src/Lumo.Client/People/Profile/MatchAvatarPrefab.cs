/*
 * Shows a player's name, picture and follow buttons. The id must be set before SetPlayerFollow,
 * which uses it to ask the server and to find the shared record. From then on each change of that
 * record redraws the buttons and is copied to the player in the room.
 */
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.App.UI;

namespace Lumo.App.User;

/// <summary>Somebody whom the user has just met in a room, and may follow from there.</summary>
public class MatchAvatarPrefab : Component
{
    const int NotKnown = -1;

    public RawImageControl playerAvatar;
    public RichLabel playerName;
    public Button followButton, cancelfollowButton, eachFollowButton;

    readonly SingleInstancedDataOnChange<UserDataSingleInstanced> _changed;
    FollowButtons _follow;
    UserDataSingleInstanced? _player;

    public MatchAvatarPrefab() => _changed = OnPlayerChanged;

    public long id { get; set; }

    /// <summary>None once they have left the room.</summary>
    LumoPlayer? Here => RoomManager.Instance.RoomPlayerLoader.GetPlayer(id);

    public void SetPlayerID(long player) => id = player;

    public void SetPlayerName(string name) => playerName.Text = name;

    public void SetPlayerAvatar(Texture? picture) =>
        playerAvatar.Texture = picture != null ? picture : UIDefaultResources.Instance.defaultProfileHead;

    /// <param name="follow">As in <see cref="LumoPlayer.followState"/>; the server tells what is not known.</param>
    public async Task SetPlayerFollow(int follow)
    {
        if (follow == NotKnown)
        {
            // The answer counts only if the list is not empty and the player is still in the room;
            // otherwise the state stays unknown and the buttons are left as they were.
            var status = await HttpManager.Instance.GetFollowStatus([id]);
            if (status is { Ok: true, data: [var answer, ..] } && Here != null) follow = answer.status;
        }

        // The object may have been destroyed during the wait, and a subscription made after
        // OnDestroyed would not be removed.
        if (!Alive || follow == NotKnown) return;
        _player?.UnsubscribeChangeEvent(_changed);
        // Puts the state into the shared record, so other views bound to it hear of it too.
        _player = UserDataManager.Instance.UpdateData(new() { id = id, isFollowing = follow })!;
        _player.SubscribeChangeEvent(_changed);
        OnPlayerChanged(_player);
    }

    protected override void OnCreated()
    {
        SetPlayerAvatar(null);
        followButton.Object.Active = false;
        _follow = new FollowButtons(followButton, cancelfollowButton, eachFollowButton, "match",
            LocaleKey.MatchAvatarTemplate_AtCreation_AddListener_ShowDialog2Buttons, followingQuestion: 4);
    }

    protected override void OnDestroyed() => _player?.UnsubscribeChangeEvent(_changed);

    void OnPlayerChanged(UserDataSingleInstanced player)
    {
        _follow.Show(player);
        if (Here is { } here) here.followState = player.isFollowing;
    }
}
