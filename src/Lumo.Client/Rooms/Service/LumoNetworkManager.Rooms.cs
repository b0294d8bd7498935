using System.Text;
using Lumo.App;
using Lumo.App.Command;
using Lumo.App.Data;
using Lumo.App.Net;
using Lumo.App.Net.Multiplayer;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo;

// What the room service tells, for the room that is active.
public partial class LumoNetworkManager
{
    /// <summary>What who leads the room may have its players report: that they have taken on a choice.</summary>
    static readonly HashSet<string> Reports = [async_produce_type, async_asset_background, async_asset_music];

    static readonly Dictionary<string, Func<IRoomPlayers>> RoomTypes = [];

    long _currentMasterClientID;

    /// <summary>The connection is lost, and the user had not asked to leave.</summary>
    public event Action? onDisconnectService;

    /// <summary>The user ids of the former and of the new master.</summary>
    public event Action<long, long>? onMasterClientSwitched;

    public event Action? onAnyThingChangeInRoom;

    /// <summary>
    /// Another player's command; false when it failed. Its <c>playerId</c> is the sender, as the service tells it.
    /// </summary>
    public event Func<LumoNetworkAsyncData, Task<bool>>? onCommand;

    /// <summary>What who leads the room has everybody do. Notices of others are dropped.</summary>
    public event Action<string, LumoNetworkAsyncData>? onNotice;

    /// <summary>Key, user id and value.</summary>
    public event Action<string, long, object>? onPlayerPropertiesUpdate;

    public event Action<string, object>? onRoomPropertiesUpdate;

    /// <summary>This condition of the room starts anew.</summary>
    public event Action<string>? onRestProperties;

    /// <summary>Once in a process, by the feature that has such rooms.</summary>
    public static void AddRoomType(string type, Func<IRoomPlayers> players) => RoomTypes[type] = players;

    /// <summary>Tells the room, under the wait key, that the user has done what was asked.</summary>
    public void ReportDone(LumoNetworkAsyncData record)
    {
        if (record.waitKey is not { Length: > 0 } key) return;
        if (Reports.Contains(key)) UpdatePlayerProperties(key, true);
        else EngineLog.Warn($"Refused to say something else for player {record.playerId}.");
    }

    /// <summary>Runs a text command of another player, as far as players may have others run it.</summary>
    public async Task<LumoCommandResult> RunFromPlayer(LumoNetworkAsyncData record)
    {
        if (record is not { data: { } line } || !Argument.Number(record.playerId ?? "", out long sender))
            return LumoCommandResult.Failed;
        return await RunFromPlayer(sender, line);
    }

    /// <inheritdoc cref="RunFromPlayer(LumoNetworkAsyncData)"/>
    Task<LumoCommandResult> RunFromPlayer(long sender, string line) => IsForAll(line)
        ? CommandManager.Instance.CommandParserFromPlayer(sender, line, MayChoose(sender))
        : Task.FromResult(LumoCommandResult.Failed);

    /// <summary>
    /// Files of one device are not on the others, and what lies on this one, or anywhere else, is not for them to choose.
    /// </summary>
    static bool IsForAll(string line) => line.Split('\t') is not ["asset_music_use", not "null" and var json, ..]
        || (Argument.Json(json, out ProduceAssetModel? music) && ServerAddress.IsOfContent(music.assetAddress));

    /// <summary>
    /// Who leads the room chooses for all, but nothing changes any more once each stranger chooses for itself, nor in a take
    /// and what is made of it.
    /// </summary>
    bool MayChoose(long user) => user == GetMasterClient()
        && RoomManager.Instance.ActiveRoom?.RoomStepMachine?.CurrentStateName is not (ScreenName.MatchChooseLocalPanel
            or ScreenName.MatchPhotoPanel or ScreenName.ProducingPanel or ScreenName.MatchFinishPanel
            or ScreenName.ProducePublishPanel);

    /// <summary>Has the room bring in everybody who is there. False when that is nobody but the user, or without a room.</summary>
    public bool AnnounceMembers()
    {
        var members = Members.ToArray();
        foreach (var member in members) Announce(member);
        return members.Length > 1;
    }

    private partial Task ClearAllRooms() => RoomManager.Instance.ClearAllRooms();

    private partial void HearRooms()
    {
        RoomService.RoomEntered += OnJoinedRoom;
        RoomService.RoomLeft += OnLeftRoom;
        RoomService.Dropped += OnDisconnected;
        RoomService.RandomFailed += (_, _) => CreateMatchingRoom();
        RoomService.EnterFailed += OnJoinRoomFailed;
        RoomService.CreateFailed += (_, _) => RoomService.Disconnect();
        RoomService.MemberEntered += OnPlayerEnteredRoom;
        RoomService.MemberLeft += OnPlayerLeftRoom;
        RoomService.MasterChanged += OnMasterClientSwitched;
        RoomService.RoomChanged += OnRoomPropertiesUpdate;
        RoomService.MemberChanged += OnPlayerPropertiesUpdate;
        RoomService.Received += (code, text, from) => OnEvent(code, text, from).Forget();
        _leader = new(this);
    }

    /// <summary>None unless it is the user for whom the service vouches.</summary>
    static UserInformation? UserOf(RoomMember member)
    {
        if (member.Properties.GetValueOrDefault(UserKey) is not string json
            || !Argument.Json(json, out UserInformation? user) || user.id != member.UserId)
        {
            EngineLog.Error("LoadPlayer Failed: user is empty!");
            return null;
        }

        // Labels understand tags, and this is what the member says of itself.
        (user.name, user.intro) = (user.name.Replace('<', '‹'), user.intro.Replace('<', '‹'));
        return user;
    }

    /// <summary>Of who says nothing readable, one that cannot be made.</summary>
    static CharacterConfig BodyOf(RoomMember member)
    {
        var body = member.Properties.GetValueOrDefault(BodyKey) is byte[] bytes
            ? DataManager.ReadConfig(Encoding.UTF8.GetString(bytes)) : null;
        if (body == null) EngineLog.Error("LoadPlayer Failed: body is empty!");
        return body ?? new();
    }

    IRoomPlayers? PlayersHere() =>
        RoomService.Room?.Properties.GetValueOrDefault(room_type) is string type
            ? RoomTypes.GetValueOrDefault(type)?.Invoke()
            : null;

    void Announce(RoomMember member)
    {
        if (UserOf(member) is { } user) PlayersHere()?.PlayerIn(user, BodyOf(member), GetPlayerLocation(member));
    }

    void OnJoinedRoom()
    {
        EngineLog.Info($"In the room {RoomService.Room!.Name}");
        (_currentMasterClientID, _playerActiveQuit) = (GetMasterClient(), false);
        Voices.OrNull()?.Follow(RoomService.Room);
        AnnounceMembers();
    }

    void OnPlayerEnteredRoom(RoomMember member)
    {
        Announce(member);
        onAnyThingChangeInRoom?.Invoke();
    }

    void OnPlayerLeftRoom(RoomMember member)
    {
        if (UserOf(member) is { } user) PlayersHere()?.PlayerOut(user);
        onAnyThingChangeInRoom?.Invoke();
    }

    void OnMasterClientSwitched(RoomMember master)
    {
        var former = _currentMasterClientID;
        _currentMasterClientID = master.UserId;
        onMasterClientSwitched?.Invoke(former, master.UserId);
        onAnyThingChangeInRoom?.Invoke();
    }

    void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object> changes)
    {
        // Such an update only says what starts anew.
        if (changes.GetValueOrDefault(room_commandSyncType) is { } reset)
        {
            foreach (var key in $"{reset}".Split(',').TakeWhile(key => key != "True")) onRestProperties?.Invoke(key);
            return;
        }

        foreach (var (key, value) in changes)
        {
            EngineLog.Info($"The room says {key} at {RoomService.HeardSeconds}.");
            onRoomPropertiesUpdate?.Invoke(key, value);
        }

        onAnyThingChangeInRoom?.Invoke();
    }

    void OnPlayerPropertiesUpdate(RoomMember member, IReadOnlyDictionary<string, object> changes)
    {
        if (UserOf(member) == null) return;
        foreach (var (key, value) in changes)
        {
            if (key != async_player_location) EngineLog.Info($"Player {member.Number} says {key} at {RoomService.HeardSeconds}.");
            onPlayerPropertiesUpdate?.Invoke(key, member.UserId, value);
        }

        onAnyThingChangeInRoom?.Invoke();
    }

    async Task OnEvent(int code, string text, RoomMember sender)
    {
        if (code is lumo_command_code or lumo_notice_code)
        {
            if (!Argument.Json(text, out LumoNetworkAsyncData? record)) return;
            record.playerId = $"{sender.UserId}";

            // Only who leads the room waits for the others.
            var chooses = MayChoose(sender.UserId);
            if (!chooses) record.waitKey = null;
            if (code == lumo_notice_code)
            {
                if (!chooses)
                {
                    EngineLog.Warn($"Refused a notice from player {sender.UserId}, who does not choose for all now.");
                    return;
                }

                onNotice?.Invoke(record.thisKey ?? "", record);
            }
            else if (onCommand != null && !await onCommand(record)) return;
        }

        onAnyThingChangeInRoom?.Invoke();
    }
}
