using static Lumo.Interaction.PlayAnimConditionType;

namespace Lumo.Interaction;

/// <summary>Into which states of the animator the clips of an action go, in their order.</summary>
static class ClipSlots
{
    static readonly PlayAnimConditionType[] Stateful =
    [
        stateful_interactive_action_intro, stateful_interactive_action_loop,
        stateful_interactive_action_end_01, stateful_interactive_action_end_02,
    ];

    /// <summary>None when no action has so many clips.</summary>
    public static PlayAnimConditionType[]? For(AnimationType type, int clips, bool repeats)
    {
        var takesTwo = type is AnimationType.multiple_action or AnimationType.add_friend_action;
        return (type, clips) switch
        {
            (AnimationType.single_stateful_action, 1) => [stateful_interactive_action],
            (AnimationType.single_stateful_action, 2) =>
                [stateful_interactive_action_intro_once, stateful_interactive_action_action_once],
            (AnimationType.single_stateful_action, 3 or 4) => Stateful[..clips],
            (_, 1) when takesTwo => [multiplayer_interactive_once_action],
            (_, 1) => [repeats ? singleplayer_interactive_loop_action : singleplayer_interactive_once_action],
            (_, 3) when takesTwo || type == AnimationType.hold_hand_action =>
            [
                multiplayer_interactive_action_intro, multiplayer_interactive_action_loop,
                multiplayer_interactive_action_action,
            ],
            (AnimationType.single_action, 3) =>
            [
                singleplayer_interactive_action_intro, singleplayer_interactive_action_loop,
                singleplayer_interactive_action_end,
            ],
            _ => null,
        };
    }
}
