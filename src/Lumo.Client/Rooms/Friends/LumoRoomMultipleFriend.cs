using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

public enum FreedomShootRoomStatus { CREATION, ENTERED, EXIT, NONE }

/// <summary>
/// Friends shoot together: they choose, shoot and publish, and then choose again, until they leave. Who invites makes
/// the room with the first invitation, and hears the others from then on; entering it comes later.
/// </summary>
public sealed partial class LumoRoomMultipleFriend : ServiceRoom
{
    const string Choose = ScreenName.FreedomShootInviteChooseLocalPanel, Photo = ScreenName.MatchPhotoPanel,
        Record = ScreenName.ProducingPanel,
        Publish = ScreenName.ProducePublishPanel;

    const float ToastSeconds = 5;

    public FreedomShootRoomStatus roomStatus = FreedomShootRoomStatus.NONE;

    public override RoomMode Mode => RoomMode.multiple_friend;

    /// <summary>Who has led the room and left it during a take, of which the user hears afterwards; or 0.</summary>
    internal long FormerHost { get; set; }

    static RoomManager Rooms => RoomManager.Instance;

    static FreedomShootInviteController Players => RoomManager.RoomFreedomShootInviteController;

    static CharacterBubbleManager Bubbles => CharacterBubbleManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static ProduceMode ProduceMode => ProduceStatusController.Instance.M_ProduceType.produceMode;

    public override async Task<bool> Join()
    {
        IsActive = true;
        if (!await Network.JoinFreedomShootRoom(roomName))
        {
            Forget();
            return false;
        }

        // The friends see the user from now on.
        Network.GetInviterCharacterData(Network.GetMasterClient());
        return true;
    }

    /// <param name="prepareData">That of a room which the user has joined. Who invites has prepared it already.</param>
    public override async Task<bool> PrepareRoom(object? prepareData)
    {
        if (prepareData is not RoomData) return true;
        Dialogs.ShowMapLoadingDialog();
        await Rooms.RoomPlayerLoader.Init(this);

        // Who has invited the user may have left meanwhile.
        if (Network.AnnounceMembers())
        {
            (roomStatus, LockRoom, Players.IsSynchronizing) = (FreedomShootRoomStatus.ENTERED, true, true);
            return true;
        }

        await Release(StageParts.All);
        return false;
    }

    public override Task<bool> ReleaseRoomToEntrance() => Release(StageParts.All);

    public override Task<bool> ReleaseRoomToExit() => Release(StageParts.All);

    /// <summary>The user goes on alone, on the same stage.</summary>
    public override Task<bool> MasterLeaveForAnotherRoom() => Release(StageParts.Own);

    /// <summary>Before the user has entered it: shooting alone goes on.</summary>
    public async Task GiveUp()
    {
        await MasterLeaveForAnotherRoom();
        if (!Rooms.IsLocal) return;
        await Rooms.ActiveRoom!.PrepareRoom(null);
        CameraDirector.Instance.CM_ProduceCamHelper.OrNull()?.ResetToEnter(false);
    }

    /// <summary>Takes away the avatars of who has left while a screen was open that does not care.</summary>
    public void CheckLeavingPlayers()
    {
        var left = Rooms.RoomPlayerLoader.Players.Keys.Except(Network.GetAllPlayerUserIdInRoom()).ToArray();
        foreach (var id in left) RemovePlayer(id, tell: id != FormerHost);
        if (FormerHost != 0) TellNewHost(FormerHost);
        FormerHost = 0;
    }

    /// <summary>To everybody, also to who is it now.</summary>
    internal static void TellNewHost(long former)
    {
        var (host, lastName) = (Network.GetMasterClient(), Players.NameOf(former));
        Say(host == CharacterManager.OwnId
            ? string.Format(LumoFreedomShootMessage.SwitchTheOwnerInformation, lastName)
            : string.Format(LumoFreedomShootMessage.HasLeft + LumoFreedomShootMessage.BecameANewHomeowner,
                lastName, Players.NameOf(host)));
    }

    internal static void RemovePlayer(long id, bool tell)
    {
        if (id == CharacterManager.OwnId) return;
        if (tell) Say(string.Format(LumoFreedomShootMessage.HasLeftRoom, Players.NameOf(id)));
        CharacterManager.Instance.DestroyPlayer(id);
        Rooms.RoomPlayerLoader.UnRegisterPlayer(id);
        GroupOnStage.CloseGap();
    }

    /// <summary>It is over, and the next invitation makes a new one.</summary>
    internal void Forget()
    {
        (IsActive, roomStatus) = (false, FreedomShootRoomStatus.EXIT);
        if (Rooms.FreedomShootRoom == this) Rooms.FreedomShootRoom = null;
        Rooms.SharedChoice.Confirm(false);
        Players.ClearAll();
    }

    internal static void Say(string text) => Dialogs.Toast(text, ToastSeconds);

    protected override void InitStep(bool backToThis, bool exitToThis)
    {
        (maxPlayerLimit, isLoopRoom) = ((byte)RoomManager.MULTIPLE_FRIENDS_UPPER_LIMIT, true);
        var steps = RoomStepMachine = new(new(backToThis, exitToThis), this);
        steps.RegisterState(new(Choose), new Prepare_FreedomShoot_Global(this));
        steps.RegisterState(new(Photo, canBack: false), new FreedomShootProduceStage(this));
        steps.RegisterState(new(Record, canBack: false), new FreedomShootProduceStage(this));
        steps.RegisterState(new(Publish, canBack: false), new FreedomShootFinishStage(this));
        steps.BindStates(Choose, Photo, Choose, static () => ProduceMode == ProduceMode.photo);
        steps.BindStates(Choose, Record, Choose, static () => ProduceMode is ProduceMode.shortvideo or ProduceMode.advance);
        steps.BindStates(Photo, Publish, Photo);
        steps.BindStates(Record, Publish, Record);
        InitConditions();
    }

    protected override void Quit()
    {
        if (roomStatus != FreedomShootRoomStatus.CREATION)
        {
            base.Quit();
            return;
        }

        Say(LumoFreedomShootMessage.PoorNetwork);
        GiveUp().Forget();
    }

    /// <summary>First out of the room, so that nothing arrives while the stage is put back.</summary>
    async Task<bool> Release(StageParts parts)
    {
        IsActive = false;
        await Dialogs.WhileLoading(Reset());
        return true;

        async Task Reset()
        {
            try
            {
                await Network.QuitRoom();
                await Network.DisConnectedLumoServer();
                await Rooms.RoomPlayerLoader.Clear();
                if (parts == StageParts.All) await BackgroundChangeControl.Instance.CancelDownloadScene();
                await StageTidying.Tidy(parts);
                Bubbles.ClearAll();
                Network.InviteeNetworkCharacterData = default;
            }
            finally
            {
                Forget();
            }
        }
    }
}
