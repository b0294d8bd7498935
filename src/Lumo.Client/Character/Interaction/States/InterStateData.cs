using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>
/// What an avatar is to do. A path to somebody or something wins over a thing, that over all actions.
/// </summary>
[Flags]
public enum InteractStateType
{
    Default = 0, Move = 1, StatefulMulti = 2, Single = 4, Element = 8, Multi = 16, PathFind = 32,
    StatefulMove = StatefulMulti | Move, StatefulSingle = StatefulMulti | Single,
}

public enum AnimationStepType
{
    STARTPREPAREACTION, STARTPLAYACTION, ACTIONCANCELED, ACTIONISLOOP, STARTPAYFORACTION, RECEIVEACTIONINVITE, NONE,
    PATHFIND, ENTERELEMENT,
}

/// <summary>The details for the state that an avatar enters.</summary>
public class InterStateData
{
    /// <summary>Events: of an action alone, one of two people, and an offered hand. 0 for none.</summary>
    public ulong singleActionEvent, multiActionEvent, statefulMultiActionEvent;

    public AnimationStepType step;

    /// <summary>Whom or what it walks to, or the thing that it uses.</summary>
    public InteractionBaseController? interTarget;

    /// <summary>When it has arrived.</summary>
    public Action? finishInterCall;

    public ulong teamID;
}
