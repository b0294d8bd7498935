namespace Lumo.Character;

/// <summary>The camera that goes with the own avatar through a shared world.</summary>
public interface IWorldCamera
{
    OrbitCamera cmFreeLook { get; }

    /// <summary>Metres from the avatar, zoomed fully in.</summary>
    float minRadius { set; }

    /// <summary>At the avatar's eyes, but never swaying with its head. None: the camera has nobody to follow.</summary>
    Node? eyeLevel { set; }

    /// <summary>Who walks needs to see the way: takes a close view back a little.</summary>
    void ZoomMoveCheck();

    /// <summary>
    /// Circles to where two who do something together turn, on the left of who has asked. From behind, the own avatar
    /// hides the other one.
    /// </summary>
    void ShowPair(bool asked);

    /// <summary>Circles to where one looks at the own avatar over the bench opposite, and not over the side of the cabin.</summary>
    void ShowRider(Node cabin);

    void Show();
}
