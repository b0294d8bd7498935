using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Work that changes panels, and must not meet a transition that still runs.</summary>
public class LumoMessage(Func<Task> waitOperation)
{
    bool _isPerform;

    /// <summary>The end is told also after a failure. Nothing happens while it is being performed.</summary>
    public async void Perform(Action<LumoMessage>? finishCallback)
    {
        if (_isPerform) return;
        _isPerform = true;
        try
        {
            await WaitForPanelChange();
            await waitOperation();
            await WaitForPanelChange();
        }
        catch (Exception e)
        {
            EngineLog.Error("message error: " + e.Message);
        }

        _isPerform = false;
        finishCallback?.Invoke(this);
    }

    public static async Task WaitForPanelChange()
    {
        while (UIPanelManager.Instance.PanelChanging) await Wait.FrameEnd();
    }
}
