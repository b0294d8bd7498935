using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo;

/// <summary>Who is on the map with the user, and the friends who could be.</summary>
public class InviteFriendsPanel : BasePanel, IRoomStepCallback
{
    public Button exitButton;
    public Label titleHead;
    public GridGroup headGroup;
    public HeadBG headBg;
    public InviteFriendsSource Scroller;

    readonly WebTextureLoader _pictures = new(32);
    readonly Dictionary<long, HeadBG> dicHead = [];
    int maxMember;
    bool _exit;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        Scroller.OnFriendsChange += most =>
        {
            maxMember = most;
            ShowCount();
        };
        foreach (var player in WorldManager.Instance.Players) PlayerIn(player.playerInfo);
        Network.RegisterNoticeObserver(LumoNotification.PLAYER_IN, nameof(PlayerIn), this, typeof(PlayerInfo));
        Network.RegisterNoticeObserver(LumoNotification.PLAYER_OUT, nameof(PlayerOut), this, typeof(long));
        RoomManager.Instance.ActiveRoom?.RoomStepMachine?.SetStateCallback(nameof(InviteFriendsPanel), this);
    }

    public void PlayerIn(PlayerInfo player)
    {
        if (dicHead.ContainsKey((long)player.Id)) return;
        var head = dicHead[(long)player.Id] = Copy(headBg, headGroup.Node);
        head.Init(player, _pictures);
        ShowCount();
    }

    public void PlayerOut(long userId)
    {
        if (!dicHead.Remove(userId, out var head)) return;
        Destroy(head.Object);
        ShowCount();
    }

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.InviteFriendsPanel_GetPanelDisplayName);

    public override bool CanPopPanel()
    {
        if (_exit) return true;
        _exit = true;
        RoomStep.Back(this);
        return false;
    }

    public Task PrepareExit()
    {
        _exit = true;
        return Task.CompletedTask;
    }

    public bool OnLoopRoom() => true;

    protected override void OnDestroyed()
    {
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.PLAYER_IN, this);
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.PLAYER_OUT, this);
        _pictures.CleanCache();
    }

    void ShowCount() => titleHead.Text =
        Locale.GetText(LocaleKey.InviteFriendsPanel_OnFriendsChange_titleHead_text, dicHead.Count, maxMember);
}
