using Com.Orvin.Protobuf.World;

namespace Lumo.App;

/// <summary>How many leaves the user has now, and where they came from.</summary>
public record LeafRewardChangeInfo(uint leafCurrent, IReadOnlyList<LeafReward>? leafRewards = null);
