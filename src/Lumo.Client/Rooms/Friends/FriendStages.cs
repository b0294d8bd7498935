using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

/// <summary>While friends make ready.</summary>
public class Prepare_FreedomShoot_Global(LumoRoomMultipleFriend room) : RoomStage
{
    long _lastId;

    /// <summary>Friends may have come or moved while the user was publishing.</summary>
    public override void OnEntered()
    {
        room.BeginChoice();
        OnPlayerMoved(isUser: false);
    }

    /// <summary>That the host has left has been said already.</summary>
    public override void OnPlayerLeft(long id, bool showToast)
    {
        LumoRoomMultipleFriend.RemovePlayer(id, tell: id != _lastId);

        // Who comes back and leaves again is missed like anybody.
        if (id == _lastId) _lastId = 0;
    }

    public override void OnMasterClientSwitched(long id, long lastId)
    {
        _lastId = lastId;
        LumoRoomMultipleFriend.TellNewHost(lastId);
        CharacterBubbleManager.Instance.MasterClientMark(id);
        room.LetFriendsCome();
        room.RoomStepMachine!.RestartCurrentStep();
    }

    public override void OnPlayerMoved(bool isUser) => GroupOnStage.KeepInPicture(isUser).Forget();

    public override void OnDisconnect()
    {
        LumoRoomMultipleFriend.Say(LumoFreedomShootMessage.PoorNetwork);
        room.RoomStepMachine!.QuitStateMachineToExit();
    }
}

/// <summary>
/// While friends publish. A lost connection ends the room only after that, so the user is told now why it will.
/// </summary>
public class FreedomShootFinishStage(LumoRoomMultipleFriend room) : RoomStage
{
    public override void OnMasterClientSwitched(long id, long lastId) => room.FormerHost = lastId;

    public override void OnDisconnect()
    {
        LumoRoomMultipleFriend.Say(Locale.GetText(LocaleKey.MatchingStage_OnDisconnect_Toast));
        room.isLoopRoom = false;
    }
}

/// <summary>While friends shoot.</summary>
public class FreedomShootProduceStage(LumoRoomMultipleFriend room) : FreedomShootFinishStage(room)
{
    readonly LumoRoomMultipleFriend _room = room;

    public override void OnEntered() => _room.BeginTake();
}
