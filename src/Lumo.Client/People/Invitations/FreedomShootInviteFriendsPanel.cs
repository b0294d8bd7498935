using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;

namespace Lumo;

/// <summary>
/// Who shoots with the user, and the friends who could. The first invitation makes a room; going back enters it.
/// </summary>
public class FreedomShootInviteFriendsPanel : InvitingPanel
{
    bool _entering;

    static RoomManager Rooms => RoomManager.Instance;

    static FreedomShootInviteController Players => RoomManager.RoomFreedomShootInviteController;

    protected override string Title => LumoFreedomShootMessage.ByMySide;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        maxMember = RoomManager.MULTIPLE_FRIENDS_UPPER_LIMIT;
        Scroller.OnFriendsChange += most => RoomManager.MULTIPLE_FRIENDS_UPPER_LIMIT = most;
        PlayerIn(DataManager.Instance.userInfo!);
        foreach (var player in Players.Players) PlayerIn(player);
        Players.PlayerEntered += PlayerIn;
        Players.PlayerLeft += Remove;
    }

    public override string GetPanelDisplayName() => LumoFreedomShootMessage.InviteFriends;

    public override bool CanPopPanel()
    {
        if (Rooms.FreedomShootRoom is not { roomStatus: FreedomShootRoomStatus.CREATION }) return true;
        if (!_entering) Enter().Forget();
        return false;
    }

    protected override void OnDestroyed()
    {
        Players.PlayerEntered -= PlayerIn;
        Players.PlayerLeft -= Remove;
        base.OnDestroyed();
    }

    void PlayerIn(UserInformation user) => Add(new() { id = user.id, name = user.name, avatar = user.avatar });

    async Task Enter()
    {
        var entered = false;
        _entering = true;
        try
        {
            entered = await Rooms.EnterFriendRoom();
        }
        finally
        {
            _entering = false;
        }

        if (!entered && this) Close();
    }
}
