using static Lumo.App.Panel.UIObjectAnimationHelper;

namespace Lumo.App.Panel;

/// <summary>
/// A popup whose sheet slides up from the bottom edge and down again. The panel below knows of it, so that the back key
/// closes the sheet first, and a panel that leaves takes it along.
/// </summary>
public abstract class SheetPopupPanel : SubPopupPanel
{
    const float FadeSeconds = 0.3f;

    public RectNode sidePanel;

    /// <summary>Closes the sheet. One that stands beside it slides in from the left.</summary>
    public Button? exitButton;

    /// <summary>The area around the sheet, which closes it too.</summary>
    public Button? shadeButton;

    BasePanel? _below;

    /// <summary>For the pieces beside the sheet.</summary>
    protected UIObjectAnimationHelper Slides { get; } = new();

    protected virtual RectNode Sheet => sidePanel;

    /// <param name="data">Its actions are run when the sheet has entered and left.</param>
    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        Slides.PrepareForUIAnimation(Sheet.Object);
        if (exitButton)
        {
            Slides.PrepareForUIAnimation(exitButton.Object);
            exitButton.Clicked.Add(Close);
        }
        if (shadeButton) shadeButton.Clicked.Add(Close);
    }

    public override void OnEnter() => _data.onEnter?.Invoke();

    public override void StartEnterAnimation()
    {
        _below = Panels.currentPanel;
        _below.OrNull()?.SetSubPanel(panelType);
        Node.LocalPosition = Vector3.Zero;
        FadeShade(0, 1);
        if (HasLooseExit) Slides.PlayEnterAnimation(exitButton!.Object, Left);
        Slides.PlayEnterAnimation(Sheet.Object, Bottom, () => Popups.OnEnterAnimationFinished(this));
    }

    public override void StartExitAnimation()
    {
        if (_below.OrNull()?._subPopupPanel == panelType) _below!.SetSubPanel("");
        PopThisSubPanel(panelType, isPop);
    }

    public override void PlaySelfExitAnimation(bool isPop)
    {
        FadeShade(1, 0);
        if (HasLooseExit) Slides.PlayExitAnimation(exitButton!.Object, Left);
        Slides.PlayExitAnimation(Sheet.Object, Bottom, () =>
        {
            Loop.Guard(() => (isPop ? _data.onExit : _data.onPushOther)?.Invoke(), this);
            Popups.OnExitAnimationFinished(this);
        });
    }

    bool HasLooseExit => exitButton && !exitButton.Node.IsWithin(Sheet);

    void FadeShade(float from, float to)
    {
        if (!shadeButton) return;
        var group = shadeButton.Get<UiGroup>();
        if (group == null) group = shadeButton.Add<UiGroup>();
        group.Alpha = from;
        group.FadeTo(to, FadeSeconds);
    }
}
