using Com.Orvin.Protobuf.World;

namespace Lumo.Interaction;

/// <summary>
/// A plant that gives leaves to who picks them. It sparks until that has happened, and again some time later.
/// </summary>
public class InteractionCloverController : GatheringObject
{
    /// <summary>Plays "Spark_to_off", "Spark_to_on", "Spark_on", "Spark_off" and "Prepare".</summary>
    public ClipPlayer? animation;

    ElementViewStatus _shown = ElementViewStatus.CollectionUncollected;

    protected override InteractiveObjectType Kind => InteractiveObjectType.clover;

    protected override string Icon => "spark";

    protected override string LeaderOnly => LocaleKey.InteractionCloverController_DidClickWayPointCallBack_Toast;

    public void OnObjectStatusChange(RoomCollectionInfo plant)
    {
        OnCountdown(plant.CountdownStartTimestamps, plant.CountdownDuration);
        var sparks = plant.ViewStatus == ElementViewStatus.CollectionUncollected;
        if (plant.CountdownDuration > 0 && sparks && animation && animation.Has("Prepare")) animation.Play("Prepare");
        else if (elementComponent.OrNull()?.ElementActive == false) Play(sparks ? "Spark_on" : "Spark_off", sparks);
        else if (plant.ViewStatus != _shown) Play(sparks ? "Spark_to_on" : "Spark_to_off", sparks);
        _shown = plant.ViewStatus;
    }

    protected override Task<bool> RequestMsg(UserElementStatus status) =>
        LumoNetworkManager.Instance.InteractCollectionPoint(ElementId, interactionObjectID, status);

    /// <summary>One without a still picture of its state gets there by the change.</summary>
    void Play(string clip, bool sparks)
    {
        if (animation.OrNull() is not { } player) return;
        player.Play(player.Has(clip) ? clip : sparks ? "Spark_to_on" : "Spark_to_off");
    }
}
