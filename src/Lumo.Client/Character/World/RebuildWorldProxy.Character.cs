/*
 * Replaces the state of the world by one snapshot: players first, then elements, lines of people
 * and actions. The order matters, since WorldManager gives seats and actions only to players it
 * already knows, and KnowsTeam looks for lines that have been built.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

public partial class RebuildWorldProxy
{
    public partial void ParseData(UserWorldInfo? world)
    {
        if (world == null) return;
        var (model, avatars) = (WorldManager.Instance, CharacterManager.Instance);
        (model.RoomId, model.LeafCount) = (world.RoomId, world.LeafCount);
        if (avatars.GetController().OrNull() is { } own)
        {
            // Emptied before the own avatar is updated, so that it finds none of its old actions.
            model.ClearWolrdData();
            own.interactionController.OrNull()?.UpdateSelfInteraction(immediate: true);
        }

        model.RebuildPlayers(world.PlayerInfo);
        model.RebuildElements(world.RoomElementInfo);
        App.RetrieveProxy<RoomElementInfoChangeProxy>()?.ParseData(world.RoomElementInfo);
        StatefulMultiManager.Instance.ClearWorldTeams();
        foreach (var team in world.ActionTeam) ActionTeamInfoProxy.ParseData(team);

        model.RebuildActions([]);
        foreach (var action in world.ActionEvent)
        {
            if (!ActionStatusPushProxy.KnowsTeam(action)) return;
            App.RetrieveProxy<ActionStatusPushProxy>()?.ParseData(action, 0);
        }

        foreach (var avatar in Enumerable.Reverse(avatars.GetControllers())) avatars.RegisterUpdateCharacter(avatar);
    }
}
