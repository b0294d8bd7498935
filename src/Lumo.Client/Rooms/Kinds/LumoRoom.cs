using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

public enum QuitReason { normal, loadAssetFailed, socketError, mapOffline, other, roomDisappear }

/// <summary>
/// Where the user shoots or visits a world, alone or with others. A room that is entered from another one lies inside
/// it; only the innermost one is active.
/// </summary>
public abstract class LumoRoom
{
    const float ToastSeconds = 5;

    public byte maxPlayerLimit = 4;
    public string roomName = "";

    /// <summary>After its last step it begins again.</summary>
    public bool isLoopRoom;

    /// <summary>Whether avatars fall and collide here.</summary>
    public bool defaultPhysics = true;

    /// <summary>The room that was entered from this one.</summary>
    public LumoRoom? subRoom;

    public abstract RoomMode Mode { get; }

    /// <summary>Nobody else gets in.</summary>
    public bool LockRoom { get; set; }

    public RoomData? MRoomData { get; private set; }

    public StepStateMachine? RoomStepMachine { get; protected set; }

    public virtual bool IsActive { get; set; }

    /// <summary>The innermost one from here on.</summary>
    public LumoRoom CurrentRoom => subRoom?.CurrentRoom ?? this;

    public void InitRoom(RoomData roomData)
    {
        (MRoomData, roomName, maxPlayerLimit) = (roomData, roomData.roomName, roomData.maxPlayerLimit);
        InitStep(roomData.backToThis, roomData.exitToThis);
    }

    /// <summary>The first panel opens as soon as no other one moves any more.</summary>
    /// <param name="onQuitCall">When the room has been left, or could not be prepared.</param>
    /// <param name="enterData">For the first panel.</param>
    /// <param name="prepareData">For <see cref="PrepareRoom"/>.</param>
    /// <param name="onCanEnter">The room is prepared.</param>
    public async Task<bool> EnterRoom(
        Action? onQuitCall, object? enterData = null, object? prepareData = null, Action? onCanEnter = null)
    {
        if (RoomStepMachine is not { } steps) return false;
        IsActive = true;
        if (!await PrepareRoom(prepareData))
        {
            onQuitCall?.Invoke();
            return IsActive = false;
        }

        steps.InitCallback(ReleaseRoomToEntrance, ReleaseRoomToExit, onQuitCall + OnQuitRoom, enterData);
        LumoPhysics.Instance.UsePhysics = defaultPhysics;
        onCanEnter?.Invoke();
        MessageQueue.Instance.Run(() => steps.ToNextStates(""));
        return true;
    }

    /// <summary>Enters a room inside the innermost one of this chain.</summary>
    public async Task<bool> ExChangeToNewRoom(LumoRoom newRoom, object? enterData = null, object? prepareData = null)
    {
        var entered = subRoom == null
            ? await newRoom.EnterRoom(
                newRoom.MRoomData?.backToThis == true ? BackToThis : null, enterData, prepareData,
                onCanEnter: () => subRoom = newRoom)
            : await subRoom.ExChangeToNewRoom(newRoom, enterData, prepareData);
        if (entered) IsActive = false;
        return entered;
    }

    /// <summary>The room inside this one has been left.</summary>
    public void BackToThis()
    {
        subRoom = null;
        IsActive = true;
        OnQuitSubRoom();
    }

    public void OnQuitRoom() => IsActive = false;

    /// <summary>Leaves after a failure, and says why.</summary>
    public virtual void QuitRoom(QuitReason reason)
    {
        var toast = reason switch
        {
            QuitReason.loadAssetFailed => LocaleKey.LumoRoom_QuitRoom_Toast,
            QuitReason.socketError => LocaleKey.LumoRoom_QuitRoom_Toast1,
            QuitReason.other => LocaleKey.LumoRoom_QuitRoom_Toast2,
            QuitReason.mapOffline => LocaleKey.LumoRoom_QuitRoom_Toast3,
            _ => null
        };
        if (toast == null) return;
        UIDialogManager.Instance.Toast(Locale.GetText(toast), ToastSeconds);
        RoomStepMachine?.QuitStateMachineToEntrance();
    }

    /// <summary>For developers.</summary>
    public override string ToString() => "";

    /// <summary>Prepares the room anew, then lets its first step begin again.</summary>
    public async void RestartRoom(Action? stepRestart)
    {
        LockRoom = false;
        if (await PrepareRoom(null)) stepRestart?.Invoke();
        else QuitRoom(QuitReason.other);
    }

    /// <summary>Each kind builds its steps here.</summary>
    protected abstract void InitStep(bool backToThis, bool exitToThis);

    public virtual Task<bool> PrepareRoom(object? prepareData) => Task.FromResult(true);

    /// <summary>Tidies up when the user goes back out of the room.</summary>
    public virtual Task<bool> ReleaseRoomToEntrance() => Task.FromResult(true);

    /// <summary>Tidies up when the room has ended.</summary>
    public virtual Task<bool> ReleaseRoomToExit() => Task.FromResult(true);

    /// <summary>Tidies up for a room to which somebody has invited the user.</summary>
    public virtual Task<bool> LeaveForAnotherRoom() => Task.FromResult(true);

    /// <summary>Tidies up for a room that the user opens for others.</summary>
    public virtual Task<bool> MasterLeaveForAnotherRoom() => Task.FromResult(true);

    protected virtual void OnQuitSubRoom()
    {
    }
}
