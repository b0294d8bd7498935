using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;

namespace Lumo;

/// <summary>Who is on the map with the user, and the friends who could be.</summary>
public class InviteFriendsPanel : InvitingPanel
{
    StepExit _exit;

    protected override string Title => Locale.GetText(LocaleKey.InviteFriendsPanel_OnFriendsChange_titleHead_text);

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        foreach (var player in WorldManager.Instance.Players) PlayerIn(player.playerInfo);
        Network.RegisterNoticeObserver(LumoNotification.PLAYER_IN, nameof(PlayerIn), this, typeof(PlayerInfo));
        Network.RegisterNoticeObserver(LumoNotification.PLAYER_OUT, nameof(PlayerOut), this, typeof(long));
        _exit = new(this);
    }

    public void PlayerIn(PlayerInfo player) => Add(new()
    {
        id = (long)player.Id,
        name = player.Name,
        avatar = player.Avatar,
        friendshipLevel = (int)player.FriendshipLevel,
    });

    public void PlayerOut(long userId) => Remove(userId);

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.InviteFriendsPanel_GetPanelDisplayName);

    public override bool CanPopPanel() => _exit.Ask();

    protected override void OnDestroyed()
    {
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.PLAYER_IN, this);
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.PLAYER_OUT, this);
        base.OnDestroyed();
    }
}
