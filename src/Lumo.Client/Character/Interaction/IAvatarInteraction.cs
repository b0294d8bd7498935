using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>What an avatar's movement, stick and gaze have to know of the things that it does with others.</summary>
public interface IAvatarInteraction
{
    /// <summary>Sitting down, seated or getting up: the stick does not move the avatar.</summary>
    bool IsStateSwitch { get; }

    /// <summary>In a cable car, which alone moves it.</summary>
    bool IsRiding { get; }

    /// <summary>In an action of two, who look at each other anyway.</summary>
    bool IsPaired { get; }

    /// <summary>The partner or thing on which hands and feet are laid.</summary>
    AnimationEventController? Touched { get; }

    /// <summary>Ends what the avatar is doing, because its user wants to walk.</summary>
    void SendCancelReq();

    /// <summary>Shows or hides the icon over the avatar's head.</summary>
    void OpenWayPoint(bool trucking, bool raycast);
}
