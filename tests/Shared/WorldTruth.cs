using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.Testing;

/// <summary>Whether the program shows the shared world as the server has it.</summary>
static class WorldTruth
{
    /// <summary>How far people may be from where the server has them, who tell it ten times a second.</summary>
    const float Near = 1;

    const string NoPlace = "1006";

    static WorldManager World => WorldManager.Instance;

    static List<LumoCharaCon> Avatars => CharacterManager.Instance.GetControllers();

    /// <summary>What is wrong; nothing when all is true.</summary>
    public static async Task<List<string>> Faults()
    {
        var network = LumoNetworkManager.Instance;
        if (!network.isLogin) return ["the program is not signed in"];
        if (World.isMapLoading) return ["a map is on its way"];
        if (UIPanelManager.Instance.PanelChanging) return ["the screen changes"];
        if (SceneObject.First<ReconnectMask>()) return ["the link is being mended"];

        var reply = await network.SendRequest<GetUserWorldInfoModule>(
            new GetUserWorldInfoReq { SourceType = GetUserWorldInfoSourceType.Disconnect });
        if (!reply.success && reply.code != NoPlace) return ["the server does not answer"];
        var place = reply.success ? reply.data as GetUserWorldInfoResp : null;
        return [.. place == null ? Home() : UserRoom.IsWorld ? Differences(place) : ["the server has the user on a map"]];
    }

    static IEnumerable<string> Home()
    {
        if (UserRoom.IsWorld || World.MapId != 0) yield return "the program shows a map on which the user is not";
        if (Avatars.Count != 1) yield return $"{Avatars.Count} avatars stand at home";
    }

    static IEnumerable<string> Differences(GetUserWorldInfoResp place)
    {
        var there = place.UserWorldInfo;
        if (World.MapId != place.MapInfo.Id) yield return $"the program shows map {World.MapId}, not {place.MapInfo.Id}";
        if (World.RoomId != there.RoomId) yield return $"the program shows room {World.RoomId}, not {there.RoomId}";

        var ids = there.PlayerInfo.Select(player => player.Id).Order().ToList();
        if (!World.Players.Select(player => player.playerInfo.Id).Order().SequenceEqual(ids)) yield return "others are in the model";
        if (!Avatars.Select(avatar => (ulong)avatar.UserId).Order().SequenceEqual(ids)) yield return "others have avatars";

        foreach (var player in there.PlayerInfo)
        {
            if (CharacterManager.Instance.GetController((long)player.Id).OrNull() is not { } avatar) continue;
            var seat = there.RoomElementInfo.SelectMany(thing => thing.SeatInfo, (thing, seat) => (thing.Id, seat))
                .FirstOrDefault(seat => seat.seat.UserId == player.Id);
            var shown = World.GetPlayer(player.Id)?.ElementAndSeat;
            var isSeated = seat.seat != null;
            if (isSeated != (shown != null) || isSeated && shown![0] != seat.Id) yield return $"{player.Name} does not sit where the server says";
            var at = new Vector3(player.Location[0], player.Location[1], player.Location[2]);
            if (avatar.IsLoading) yield return $"{player.Name} is still loading";
            else if (!isSeated && Vector3.Distance(at, avatar.Node.Position) > Near)
                yield return $"{player.Name} stands at {avatar.Node.Position} and not at {at}";
        }

        var teams = StatefulMultiManager.Instance;
        foreach (var player in there.PlayerInfo)
        {
            var members = there.ActionTeam.FirstOrDefault(team => team.Member.Contains(player.Id))?.Member ?? [];
            var shown = teams.CheckInTeam((long)player.Id, out var team) ? team.Members : [];
            if (!members.SequenceEqual(shown.Select(member => (ulong)member))) yield return $"{player.Name} holds other hands";
        }
    }
}
