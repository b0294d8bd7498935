using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Net.Multiplayer;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo;

/// <summary>Takes the user along into every room that the leader of their team opens, or finds for all.</summary>
sealed class TeamLeader
{
    const float LookSeconds = 3, ToastSeconds = 3, RestSeconds = 20;

    readonly LumoNetworkManager _network;
    CancellationTokenSource _stop = new();
    string _id = "";

    /// <summary>Where the user has been taken, or did not want to go. The same room takes nobody along twice.</summary>
    string _room = "";

    /// <summary>Where the leader was seen while the user was shooting with others.</summary>
    string _missedRoom = "";

    /// <summary>The answer to the last question for the leader; none while it is on its way.</summary>
    string? _foundIn;

    /// <summary>When the user was last called there, whatever came of it.</summary>
    double _called = -RestSeconds;

    public TeamLeader(LumoNetworkManager network)
    {
        _network = network;
        network.RoomService.UsersFound += users => _foundIn = users is [{ Room: var room }, ..] ? room : "";
    }

    static RoomManager Rooms => RoomManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>Friends who choose for another take, in a room from which their leader may have gone on.</summary>
    bool HasLeftUser => Rooms.FreedomShootRoom is { IsChoosing: true } room && room.roomName == _room;

    public bool Is(long user) => _id == $"{user}";

    public void Follow(string id)
    {
        if (id == "" || id == _id) return;
        StopFollowing();
        (_id, _room, _stop) = (id, "", new());
        Look(_stop.Token).Forget();
    }

    public void StopFollowing()
    {
        _stop.Cancel();
        _id = "";
    }

    /// <summary>Who has only lost the connection is led back to the team.</summary>
    public void LeadBack() => _room = "";

    async Task Look(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            var hasAvatar = CharacterManager.Instance.GetController().OrNull() is { IsLoading: false };
            if (hasAvatar && await Find() is { Length: > 0 } room && room != _room && !stop.IsCancellationRequested)
                await TakeAlong(room);
            await Wait.Seconds(LookSeconds);
        }
    }

    async Task TakeAlong(string room)
    {
        var name = UserDataManager.Instance.GetData(long.Parse(_id))?.name ?? "";
        if (HasLeftUser)
        {
            // From the first screen the way leads on.
            Rooms.ActiveRoom!.RoomStepMachine!.QuitStateMachineToExit();
            return;
        }

        var isThere = room == _network.RoomService.Room?.Name;
        if (Rooms.IsWithOthers && !isThere)
        {
            if (room != _missedRoom) Dialogs.Toast(Locale.GetText("TeamManager/Template/leaderShoots", name), ToastSeconds);
            _missedRoom = room;
            return;
        }

        // Else somebody who opens one room after the other would leave no time to get out of the team.
        if (!isThere && Clock.Real - _called < RestSeconds) return;
        _room = room;
        if (isThere) return;
        await Departure.To(ShootInvitation.Question, async () =>
        {
            // The answer may have taken long.
            _room = await Find();
            var mode = _room.StartsWith($"{RoomMode.multiple_friend}_", StringComparison.Ordinal)
                ? RoomMode.multiple_friend : RoomMode.multiple_match;
            if (_room != "" && await Dialogs.WhileLoading(Rooms.GoToOthers(mode, _room))) return true;

            // The leader has left, or the take has begun, in which nobody comes in. The user comes along to the next one.
            _room = "";
            Dialogs.Toast(Locale.GetText("TeamManager/Template/tooLate", name), ToastSeconds);
            return false;
        });
        _called = Clock.Real;
    }

    /// <summary>The leader's room; empty for none, or for one of somebody else's friends.</summary>
    async Task<string> Find()
    {
        const string VoiceEnd = "_voice_";
        var service = _network.RoomService;
        if (!service.IsConnected && !await _network.ConnectToLumoServer()) return "";
        _foundIn = null;
        service.Find(_id);
        await Wait.Until(() => _foundIn != null || !service.IsConnected);
        var room = _foundIn ?? "";
        if (room.EndsWith(VoiceEnd, StringComparison.Ordinal)) room = room[..^VoiceEnd.Length];
        var isGuest = room.StartsWith($"{RoomMode.multiple_friend}_", StringComparison.Ordinal)
            && !room.Contains($"_{_id}_", StringComparison.Ordinal);
        return isGuest ? "" : room;
    }
}
