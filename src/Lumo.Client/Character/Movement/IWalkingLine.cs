using Com.Orvin.Protobuf.Common;

namespace Lumo.Character;

/// <summary>People who walk hand in hand behind a leader. Whoever joins an avatar to one tells its movement.</summary>
public interface IWalkingLine
{
    int Count { get; }

    bool IsLedBy(long userId);

    /// <summary>Tells the others where everybody in the line is. Only the leader's client does so.</summary>
    void SendPlaces(MoveStatus status);
}
