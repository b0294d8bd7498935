using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>A picker as a page of its own, over the stage.</summary>
public abstract class CreateBasePanel : BasePanel
{
    /// <summary>The sheet, and what stands beside it.</summary>
    protected SlidingPieces Pieces { get; } = new();

    protected PickerSheet Sheet => field != null ? field : field = InChildren<PickerSheet>(inactive: true)!;

    /// <summary>The kind of its lists, and the name under which the server keeps its tabs.</summary>
    protected abstract (UIScrollView List, string Tabs) Kind { get; }

    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        Sheet.Use(Kind.List, Kind.Tabs);
        Sheet.backButton.Clicked.Add(Close);
        Pieces.Add(Sheet.list_Panel, UIObjectAnimationHelper.Bottom);

        // While it slides in, so that it arrives with its pictures.
        Sheet.Open().Forget();
    }

    public override void OnBeforeEnter() => _data.onEnterBefore?.Invoke();

    public override void OnEnter() => _data.onEnter?.Invoke();

    public override void OnBeforeExit() => _data.onExitBefore?.Invoke();

    public override void OnExit() => _data.onExit?.Invoke();

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        ShowStageAbove();
        Pieces.Enter(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation()
    {
        StageView.MakeRoomFor(0);
        Pieces.Exit(() => Panels.PanelFinishedAnimation(this));
    }

    protected void ShowStageAbove() => StageView.MakeRoomFor(Sheet.list_Panel.Area.Height);

    /// <param name="judgesPicture">In this popup the user looks at the picture itself, so all of it shows.</param>
    protected void MakeWayFor(string popup, bool judgesPicture)
    {
        if (judgesPicture) StageView.MakeRoomFor(0);
        Pieces.MakeWayFor(popup, onPushOther: () => Panels.PanelFinishedAnimation(this), returned: () =>
        {
            if (Panels.currentPanel == this) ShowStageAbove();
        });
    }
}
