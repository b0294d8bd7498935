using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;

namespace Lumo.LumoEditor;

public class ClickActionData
{
    public ulong actionId, destId, teamId;
    public ActionClickStatus clickStatus;
}

public class PayForActionData
{
    public ulong eventId;
    public ActionResultEnum result;
}

public class StateSyncActionData
{
    public long teamId, leaderId;
    public List<LocationInfo> locationInfos = [];
}

public class LocationInfo
{
    public long userIds;
    public Vector3 locations, angles;
}

public class InteractElementData
{
    public MapElementType type;
    public ulong elementId;
    public uint seatId;
    public UserElementStatus status;
}

public class MoveData
{
    public MoveStatus status;
    public Vector3 position, angle;
}

public class FaceData
{
    public FaceCaptureStatus status;
    public List<float> blendshapes = [], headRotation = [];
}

public class UserData
{
    public ulong userId;
    public TextAsset? config;
    public Vector3 position;
    public bool defaultCharacter;
    public int step;
}

public class ActionListData
{
    public bool isSingle;
    public ulong destId;
}
