using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

/// <summary>Puts the avatars of those who come onto the map, and takes away those of who leave.</summary>
static class PlayerLoadMediator
{
    static readonly Dictionary<ulong, PlayerInfo> beLoadedPlayer = [];

    static PlayerLoadMediator() => Loop.OnReset(beLoadedPlayer.Clear);

    /// <summary>The own avatar is there already, and takes its place.</summary>
    public static async Task PlayerIn(PlayerInfo info)
    {
        if (!beLoadedPlayer.TryAdd(info.Id, info)) return;
        var loaded = false;
        try
        {
            loaded = await LoadPlayer(info);
        }
        finally
        {
            if (IsComing(info)) beLoadedPlayer.Remove(info.Id);
            DebugTool.D($"加载完成: id, {info.Id}, {loaded}");
        }
    }

    public static void PlayerOut(long userId)
    {
        DebugTool.D($"{userId}离开");
        var teams = StatefulMultiManager.Instance;
        if (teams.CheckInTeam(userId, out var team))
        {
            if (CharacterManager.Instance.GetController(userId).OrNull() is { } avatar)
                avatar.interactionController.OrNull()?.statefulMultiController.OrNull()?.DisconnectFromTeam();
            teams.LeaveWorldTeam(team.teamID, userId);
        }

        CharacterManager.Instance.DestroyPlayer(userId);
        beLoadedPlayer.Remove((ulong)userId);
    }

    /// <summary>False once they have left, even if they are on their way again.</summary>
    static bool IsComing(PlayerInfo info) => beLoadedPlayer.GetValueOrDefault(info.Id) == info;

    static async Task<bool> LoadPlayer(PlayerInfo info)
    {
        var userId = (long)info.Id;
        var isOwn = userId == CharacterManager.OwnId;
        var arrives = WorldManager.Instance.isMapLoading;
        var config = isOwn
            ? DataManager.Instance.GetCurrentCharacterConfig()
            : await Wait.OnWorker(() => DataManager.ReadConfig(info.Body));
        var person = UserDataManager.Instance.UpdateData(new()
        {
            id = userId,
            avatar = info.Avatar,
            name = info.Name,
            intro = info.Intro,
            friendshipLevel = (int)info.FriendshipLevel,
            friendStatus = info.FriendStatus,
        });

        // Who has left while the text was read must not come back.
        var players = WorldManager.Instance;
        if (players.GetPlayer(info.Id) is not { Position: var place }) return false;
        var avatars = CharacterManager.Instance;
        var made = isOwn
            ? avatars.CreatePlayer(userId, place, config, defaultCharacter: true)
            : avatars.CreateOther(
                userId, place, config, () => IsComing(info) && players.GetPlayer(info.Id) != null, defaultCharacter: true);
        if (!await made || avatars.GetController(userId).OrNull() is not { } avatar) return false;

        // Moves that came meanwhile are in the record, and only there.
        if (players.GetPlayer(info.Id) is not { } player) return false;
        player.Place(avatar);
        avatar.faceDataSource.OrNull()?.StopWatching();
        if (isOwn) await TakeOver(avatar, arrives);
        else
        {
            CharacterBubbleManager.Instance.ShowName(userId, person?.name ?? info.Name);
            avatar.behaviorController!.NetLookAt(true);
            if (!avatar.Get<ViewKeeper>()) avatar.Object.Add<ViewKeeper>();
        }

        if (!avatar) return false;
        avatar.FriendStatus = info.FriendStatus;
        Poses.IteratePose(avatar, info.PoseList, playAway: false);
        CharacterManager.Instance.RegisterUpdateCharacter(avatar);
        return true;
    }

    /// <summary>The user steers the avatar from here on, and the camera goes with it.</summary>
    /// <param name="avatar">The own one.</param>
    /// <param name="arrives">On the map; else the link was lost, and the user goes on looking where it looked.</param>
    static async Task TakeOver(LumoCharaCon avatar, bool arrives)
    {
        avatar.behaviorController!.WorldMode(true);
        CameraManager.Instance.GetController().OrNull()?.Object.Active = true;
        avatar.Object.Active = true;
        await Wait.FrameEnd();
        if (!avatar || !avatar.behaviorController.IsWorldMode) return;
        DebugTool.D("SyncMovement!!!!!!!");
        avatar.movementController!.SyncMovement(true);
        if (arrives) CameraDirector.Instance.CM_WorldCamHelper.OrNull()?.SetCameraAngle(avatar.Node.Angles.Y);
    }
}
