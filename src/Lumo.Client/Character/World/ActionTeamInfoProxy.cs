using Com.Orvin.Protobuf.World.Action;
using Lumo.Character;

namespace Lumo.App;

/// <summary>Puts a line of people together that walked before the user came.</summary>
public class ActionTeamInfoProxy : BaseProxy
{
    public static void ParseData(ActionTeamInfo team)
    {
        if (team.ActionItem?.ActionType != ActionTypeEnum.StatefulMulti || team.Member.Count == 0) return;
        StatefulMultiManager.Instance.CreateWorldTeam(team.TeamId, (long)team.Member[0], team.ActionItem);
        foreach (var member in team.Member.Skip(1)) StatefulMultiManager.Instance.JoinWorldTeam(team.TeamId, (long)member);
    }
}
