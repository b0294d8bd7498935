using Com.Orvin.Protobuf.World;
using Lumo.Server.Data;
using Lumo.Server.People;

namespace Lumo.Server.World;

/// <summary>Tells people what a thing done together has made of their friendship.</summary>
internal sealed class Bonds(Backend backend)
{
    /// <summary>What <paramref name="reader"/> hears of the friendship with <paramref name="other"/>.</summary>
    public FriendshipReward Describe(Sql sql, Member reader, Member other, Growth growth)
    {
        var person = backend.Profiles.Read(sql, other.Id, reader.Asker);
        return new()
        {
            Type = growth.Points > 0 ? FriendshipRewardType.Increase : FriendshipRewardType.UpperLimit,
            DestUserId = (ulong)other.Id,
            DestName = person.Name,
            DestAvatar = person.Avatar,
            FriendshipScore = (uint)growth.Points,
            LevelUp = growth.IsLevelUp,
            NewLevel = growth.Level,
        };
    }
}
