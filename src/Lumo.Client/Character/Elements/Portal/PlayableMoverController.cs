namespace Lumo.World.Element;

/// <summary>A platform that follows a timeline for ever and carries who stands on it.</summary>
public class PlayableMoverController : Component
{
    public TimelinePlayer Director;
    public MovingPlatform Mover;
    public float PlaybackSpeed = 0.2f;

    protected override void OnStarted() => Mover.Goal = UpdateMovement;

    /// <summary>Its clock is that of the program, not of the map.</summary>
    (Vector3, Quaternion) UpdateMovement(float seconds)
    {
        var (place, rotation) = (Node.Position, Node.Rotation);
        Director.Time = Clock.Now * PlaybackSpeed % Director.Length;
        Director.Evaluate();
        var goal = (Node.Position, Node.Rotation);
        Node.Place(place, rotation);
        return goal;
    }
}
