namespace Lumo.App;

/// <summary>Reports how the own avatar stands, walks, runs and idles.</summary>
[RequireCommand(typeof(PlayerPoseCommand))]
public class PlayerPoseModule()
    : NetWorkModule(LumoNotification.SEND_PLAYERPOSE_REQUEST, LumoNotification.RECEIVE_PLAYERPOSE_RESPONSE);
