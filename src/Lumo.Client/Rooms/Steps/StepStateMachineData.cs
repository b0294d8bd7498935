using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Where the steps of a room begin and end.</summary>
public class StepStateMachineData(bool backToThis, bool exitToThis)
{
    /// <summary>What the panel of the first step is opened with.</summary>
    public object? enterData;

    /// <summary>The panel from which the room was opened.</summary>
    public readonly string entrancePanel = UIPanelManager.Instance.GetCurrentPanelName() ?? UIPanelManager.mainPanel;

    /// <summary>Tidies up before the user goes back out of the first step. False keeps the user there.</summary>
    public Func<Task<bool>> toEntranceCall = static () => Task.FromResult(true);

    /// <summary>Tidies up when the room has ended.</summary>
    public Func<Task<bool>> toExitCall = static () => Task.FromResult(true);

    /// <summary>The room has been left, either way.</summary>
    public Action? onQuitCall;

    /// <summary>Opened after the last step.</summary>
    public string exitPanel => exitToThis ? entrancePanel : UIPanelManager.mainPanel;

    /// <summary>Lies behind the first step.</summary>
    public string backPanel => backToThis ? entrancePanel : UIPanelManager.mainPanel;
}
