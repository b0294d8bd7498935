namespace Lumo.Engine;

/// <summary>What pointers and widgets do in a frame, in order.</summary>
static class WidgetFrame
{
    /// <summary>The input phase.</summary>
    public static void TakeInput()
    {
        Input.Sample();
        Sensors.TakeDrag();
        Gesture.RecogniseAll();
        ScrollArea.MoveAll();
        ListScroller.UpdateAll(report: false);
    }

    /// <summary>The draw phase, between two layouts.</summary>
    public static void Settle()
    {
        ListScroller.UpdateAll(report: true);
        ScrollArea.ReportAll();
        Ui.UpdateCanvases();
        Selectable.AnimateAll();
        WindowInput.Update();
    }
}
