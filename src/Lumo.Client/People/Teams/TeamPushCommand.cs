using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Team;
using Lumo.App.Net.TCP;
using Lumo.App.Team;

namespace Lumo.App;

/// <summary>The user's team and the invitation that waits, both in whole: at each sign-in and whenever they change.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_TEAM_PUSH)]
[ProtoDeserialization(typeof(TeamPushReq), LumoMsgType.None, LumoMsgType.TeamPushReq)]
public class TeamPushCommand : PushCommand<TeamPushReq>
{
    protected override void OnPush(TeamPushReq push, ulong seq)
    {
        TeamManager.Instance.Hear(push);
        InviteManager.Instance.Hear(push.Invitation);
    }
}

[RequireCommand(typeof(TeamPushCommand))]
public partial class CommonModule;
