using Com.Orvin.Protobuf.World;
using Lumo.Character;

namespace Lumo.App;

/// <summary>The manners in which people stand and walk, as the server names them.</summary>
static class Poses
{
    /// <param name="avatar">Whose.</param>
    /// <param name="poses">Of a kind that comes twice the last one holds.</param>
    /// <param name="playAway">Also plays the pose of somebody who has stood still for long.</param>
    public static void IteratePose(LumoCharaCon avatar, IEnumerable<PlayerPose> poses, bool playAway)
    {
        if (avatar.animationController.OrNull() is not { } animation) return;
        foreach (var pose in poses)
        {
            var id = (int)pose.PoseId;
            switch (pose.PoseType)
            {
                case PoseType.Idle:
                    animation.SetIdleID(id);
                    break;
                case PoseType.Walk:
                    animation.SetWalkID(id);
                    break;
                case PoseType.Run:
                    animation.SetRunID(id);
                    break;
                case PoseType.Afk:
                    animation.SetAFKID(id, playAway);
                    break;
            }
        }
    }

    /// <summary>The own avatar takes on a manner by chance, and the others hear of it.</summary>
    public static void Choose(CharacterAnimationController animation)
    {
        var (idle, walk, run) = (animation.GetRandomIdleID(), animation.GetRandomWalkID(), animation.GetRandomRunID());
        animation.SetIdleID(idle);
        animation.SetWalkID(walk);
        animation.SetRunID(run);
        LumoNetworkManager.Instance.SendPose(idle, walk, run, -1);
    }
}
