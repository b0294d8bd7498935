using Com.Orvin.Protobuf.Common;

namespace Lumo;

/// <summary>Where a player of a room stands. It travels as JSON.</summary>
public struct NetworkCharacterData
{
    public Vector3 Position;

    /// <summary>Degrees.</summary>
    public Vector3 Angle;

    public MoveStatus MoveStatus;
}
