namespace Lumo.App.Panel;

/// <summary>A dialog whose sheet slides up from the bottom edge, and down again with the answer.</summary>
public abstract class SheetDialog : BaseDialog
{
    const float SlideSeconds = 0.3f;

    public RectNode sidePanel;

    protected virtual Ease ExitEase => Ease.InCubic;

    protected static TextGraphic CaptionOf(Button button) => button.Object.InChildren<TextGraphic>(inactive: true)!;

    /// <summary>After the sheet is filled, since it travels its own height.</summary>
    protected void SlideIn()
    {
        Ui.Rebuild(sidePanel);
        sidePanel.AnchoredPosition = sidePanel.AnchoredPosition with { Y = -sidePanel.Area.Height };
        sidePanel.MoveYTo(0, SlideSeconds).With(Ease.OutCubic).RealTime();
    }

    protected override void OnClick(int result)
    {
        Tween.KillAll(sidePanel);
        sidePanel.MoveYTo(-sidePanel.Area.Height, SlideSeconds).With(ExitEase).RealTime();
        base.OnClick(result);
    }
}
