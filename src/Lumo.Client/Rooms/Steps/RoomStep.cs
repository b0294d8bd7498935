using Lumo.App;
using Lumo.App.Command;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>How the panel of a step moves its room. Without a room it opens the home screen, or closes.</summary>
static class RoomStep
{
    public static Task Next(BasePanel panel) => Move("room_step_next", panel);

    public static Task Last(BasePanel panel) => Move("room_step_last", panel);

    public static void Back(BasePanel panel) => Last(panel).Forget();

    static Task Move(string command, BasePanel panel) => MayMove(panel)
        ? CommandManager.Instance.CommandParser($"{command}\t{panel.GetType().Name}")
        : Task.CompletedTask;

    /// <summary>
    /// While the panel was busy its room may have ended, and another one may be about to open, or the first screen.
    /// </summary>
    static bool MayMove(BasePanel panel)
    {
        var isInView = UIPanelManager.Instance.GetCurrentPanel() == panel;
        return RoomManager.Instance.ActiveRoom?.RoomStepMachine?.CurrentStateName switch
        {
            null => isInView,
            "" => false,
            var step => isInView || step == panel.GetType().Name
        };
    }
}
