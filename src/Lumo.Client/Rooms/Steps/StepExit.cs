using Lumo.App;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// The way back out of a step. Whoever wants to close its panel has the room step back, and the room then closes it.
/// </summary>
sealed class StepExit : IRoomStepCallback
{
    readonly BasePanel _panel;
    readonly Action? _leaving;

    /// <param name="panel">Of the step that is called like it.</param>
    /// <param name="leaving">Ends what the panel does, before the room takes it away.</param>
    public StepExit(BasePanel panel, Action? leaving = null)
    {
        (_panel, _leaving) = (panel, leaving);
        RoomManager.Instance.ActiveRoom?.RoomStepMachine?.SetStateCallback(panel.GetType().Name, this);
    }

    /// <summary>The room may take the panel away.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>The answer to <see cref="BasePanel.CanPopPanel"/>.</summary>
    public bool Ask()
    {
        if (IsOpen) return true;
        IsOpen = true;
        RoomStep.Back(_panel);
        return false;
    }

    public Task PrepareExit()
    {
        IsOpen = true;
        _leaving?.Invoke();
        return Task.CompletedTask;
    }

    public bool OnLoopRoom() => true;
}
