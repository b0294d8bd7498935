using Com.Orvin.Protobuf.Common;

namespace Lumo;

/// <summary>Where an avatar stands and whether it moves, as players tell each other.</summary>
public struct NetworkCharacterData
{
    public Vector3 Position;

    /// <summary>Euler angles in degrees.</summary>
    public Vector3 Angle;

    public MoveStatus MoveStatus;
}
