using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>A picker as a popup, over the panel of a room.</summary>
public abstract class ProducePopSubPanel : SheetPopupPanel
{
    protected PickerSheet Picker => field != null ? field : field = InChildren<PickerSheet>(inactive: true)!;

    protected override RectNode Sheet => Picker.list_Panel;

    /// <summary>The kind of its lists, and the name under which the server keeps its tabs.</summary>
    protected abstract (UIScrollView List, string Tabs) Kind { get; }

    public override void OnLoad(object? data)
    {
        exitButton = Picker.backButton;
        base.OnLoad(data);
        // Who opens it without data also closes it: nothing would bring it back.
        exitButton.Object.Active = data is ProduceAssetPanelData;
        Picker.Use(Kind.List, Kind.Tabs);
        Picker.Open().Forget();
    }

    public override void OnBeforeEnter()
    {
        ShowStageAbove();
        _data.onEnterBefore?.Invoke();
    }

    public override void OnBeforeExit()
    {
        StageView.MakeRoomFor(0);
        _data.onExitBefore?.Invoke();
    }

    /// <summary>Opens a popup in which the user looks at the picture itself, so all of it shows.</summary>
    protected void OpenToJudge(string popup)
    {
        StageView.MakeRoomFor(0);
        OpenChild(popup, returned: () =>
        {
            if (this && !isPopping) ShowStageAbove();
        });
    }

    /// <summary>The camera that goes with the avatar through a shared world does it by itself.</summary>
    void ShowStageAbove()
    {
        if (CameraDirector.Instance._status != CameraDirector.CameraStatus.World) StageView.MakeRoomFor(Sheet.Area.Height);
    }
}
