using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo;

/// <summary>A friend who can be invited. While the invitation waits for an answer, a bar fills in place of the button.</summary>
public class FriendsCell : PersonRow
{
    const float ToastSeconds = 2;

    public Sprite onLineColor, busyColor, offLineColor;
    public Image stateImgs, progressbar;
    public Label stateTxt;
    public Button inviteButton;
    public SceneObject progress;
    public RectNode intimacyParent;

    InvitationFriendInfo _friend;
    InvitationType _kind;
    Tween? _filling;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    bool IsHere => _kind == InvitationType.World
        ? WorldManager.Instance.GetPlayer(_friend.UserId) != null
        : HasCome(_friend);

    static ulong Now => (ulong)DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public void SetData(InvitationFriendInfo friend, InvitationType kind, WebTextureLoader pictures)
    {
        (_friend, _kind) = (friend, kind);
        Show(UserDataManager.Instance.UpdateData(new()
        {
            id = (long)friend.UserId,
            name = friend.Name,
            avatar = friend.Avatar,
            friendshipLevel = (int)friend.FriendshipLevel,
        })!, pictures);
        RefreshCellView();
    }

    public override void RefreshCellView()
    {
        SetPlayerState(_friend.OnlineStatus);
        var elapsed = Now - Math.Min(_friend.LastInviteTime, Now);
        var mayAnswer = _friend.LastInviteTime != 0 && _friend.OnlineStatus != UserOnlineStatus.Offline && !IsHere;
        ShowWaiting(elapsed / 1000f, mayAnswer ? _friend.CountdownDuration : 0);
    }

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        ShowBadge(person.friendshipLevel, intimacyParent);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        inviteButton.Clicked.Add(InviteFriends);
    }

    void SetPlayerState(UserOnlineStatus status)
    {
        var (sign, key) = status switch
        {
            UserOnlineStatus.Idle => (onLineColor, LocaleKey.FriendsCell_SetPlayerState_statetxt),
            UserOnlineStatus.Busy => (busyColor, LocaleKey.FriendsCell_SetPlayerState_statetxt1),
            _ => (offLineColor, LocaleKey.FriendsCell_SetPlayerState_statetxt2)
        };
        (stateImgs.Sprite, stateTxt.Text) = (sign, Locale.GetText(key));
        inviteButton.Interactable = status != UserOnlineStatus.Offline;
    }

    /// <param name="elapsed">Seconds since the invitation.</param>
    /// <param name="total">Seconds for which it waits; 0 without one.</param>
    void ShowWaiting(float elapsed, float total)
    {
        _filling?.Kill();
        var waits = elapsed < total;
        progress.Active = waits;
        inviteButton.Object.Active = !waits && !IsHere;
        if (!waits) return;
        progressbar.FillAmount = elapsed / total;
        _filling = progressbar.FillTo(1, total - elapsed).With(Ease.Linear).OnDone(() => ShowWaiting(1, 0));
    }

    async Task InviteFriends()
    {
        var friend = _friend;
        var refusal = _kind == InvitationType.FreedomShoot ? WhyNotToShoot(friend) : null;
        if (friend.OnlineStatus == UserOnlineStatus.Busy) refusal ??= LocaleKey.FriendsCell_InviteFriends_Toast;
        if (refusal != null)
        {
            Dialogs.Toast(Locale.GetText(refusal), ToastSeconds);
            return;
        }

        var seconds = await Dialogs.WhileLoading(Invite((long)friend.UserId));
        if (seconds == null) return;
        (friend.CountdownDuration, friend.LastInviteTime) = ((uint)seconds, Now);
        if (this && _friend == friend) RefreshCellView();
    }

    static bool HasCome(InvitationFriendInfo friend) =>
        LumoNetworkManager.Instance.GetAllPlayerUserIdInRoom().Contains((long)friend.UserId);

    static string? WhyNotToShoot(InvitationFriendInfo friend)
    {
        var here = LumoNetworkManager.Instance.GetAllPlayerUserIdInRoom();
        return HasCome(friend) ? LocaleKey.FriendsCell_InviteFriends_Toast1
            : friend.OnlineStatus == UserOnlineStatus.Busy ? LocaleKey.FriendsCell_InviteFriends_Toast2
            : here.Count >= RoomManager.MULTIPLE_FRIENDS_UPPER_LIMIT ? LocaleKey.FriendsCell_InviteFriends_Toast4
            : null;
    }

    /// <returns>How many seconds the invitation waits; none when it was not sent.</returns>
    async Task<long?> Invite(long friend) => _kind == InvitationType.World
        ? (await LumoNetworkManager.Instance.InviteFriend(friend))?.CountdownDuration
        : (await RoomManager.Instance.InviteToShoot(friend))?.CountdownDuration;
}
