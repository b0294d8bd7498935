namespace Lumo.Interaction;

/// <summary>States, triggers and flags of the animator by which it is led through actions.</summary>
public enum PlayAnimConditionType
{
    singleplayer_interactive_once_action,
    singleplayer_interactive_loop_action,
    singleplayer_interactive_action_intro,
    singleplayer_interactive_action_loop,
    singleplayer_interactive_action_end,
    stateful_interactive_action,
    stateful_interactive_action_intro,
    stateful_interactive_action_loop,
    stateful_interactive_action_end_01,
    stateful_interactive_action_end_02,
    stateful_interactive_action_end_win_trigger,
    stateful_interactive_action_end_fail_trigger,
    stateful_interactive_action_intro_once,
    stateful_interactive_action_action_once,
    multiplayer_interactive_action_intro,
    multiplayer_interactive_action_bool,
    multiplayer_interactive_action_trigger,
    multiplayer_interactive_once_action,
    multiplayer_interactive_action_loop,
    singleplayer_interactive_once_action_trigger,
    singleplayer_interaction_action_intro_self_trigger,
    singleplayer_interaction_action_loop_trigger,
    singleplayer_interaction_action_loop_self_trigger,
    singleplayer_interaction_action_end_trigger,
    exit,
    none,
    multiplayer_interactive_action_action,
}
