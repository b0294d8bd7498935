using System.Collections;

namespace Lumo.Character;

/// <summary>Shows somebody who is led by the hand, and pushes the stick, how to let go.</summary>
sealed class TeamHint(CharacterMovementController avatar)
{
    const float ShownSeconds = 4;

    Routine? _routine;
    float _shown;

    /// <summary>Each call begins the time anew.</summary>
    public void Show()
    {
        _shown = 0;
        if (_routine?.Running != true) _routine = avatar.Run(Steps());
    }

    IEnumerator Steps()
    {
        avatar.Hub.interactionController.OrNull()?.OpenWayPoint(true, true);
        for (; _shown < ShownSeconds && avatar.IsLed; _shown += Clock.Delta) yield return null;
        avatar.Hub.interactionController.OrNull()?.OpenWayPoint(false, false);
    }
}
