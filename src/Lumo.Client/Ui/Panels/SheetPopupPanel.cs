using static Lumo.App.Panel.UIObjectAnimationHelper;

namespace Lumo.App.Panel;

/// <summary>
/// A popup whose sheet slides up from the bottom edge and down again. The panel below knows the first one over it by
/// name.
/// </summary>
public abstract class SheetPopupPanel : SubPopupPanel
{
    const float FadeSeconds = 0.3f;

    public RectNode sidePanel;

    /// <summary>Closes the sheet. One that stands beside it slides in from the left.</summary>
    public Button? exitButton;

    /// <summary>The area around the sheet, which closes it too.</summary>
    public Button? shadeButton;

    /// <summary>The sheet, and what stands beside it.</summary>
    protected SlidingPieces Pieces { get; } = new();

    /// <summary>None for a popup whose pieces only stand beside the stage.</summary>
    protected virtual RectNode? Sheet => sidePanel;

    /// <param name="data">Its actions are run when the sheet has entered and left.</param>
    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;

        // With a child of its own open, the sheet is out of sight already and plays no exit.
        finishExtiAnimation = _data.onExit;
        if (Sheet) Pieces.Add(Sheet, Bottom);
        if (exitButton)
        {
            if (!Sheet || !exitButton.Node.IsWithin(Sheet)) Pieces.Add(exitButton, Left);
            exitButton.Clicked.Add(Close);
        }
        if (shadeButton) shadeButton.Clicked.Add(Close);
    }

    public override void OnEnter() => _data.onEnter?.Invoke();

    public override void StartEnterAnimation()
    {
        if (Below.OrNull() is { _subPopupPanel: "" } opener) opener.SetSubPanel(panelType);
        Node.LocalPosition = Vector3.Zero;
        FadeShade(0, 1);
        Pieces.Enter(() => Popups.OnEnterAnimationFinished(this));
    }

    public override void StartExitAnimation()
    {
        if (Below.OrNull()?._subPopupPanel == panelType) Below!.SetSubPanel("");
        PopThisSubPanel(panelType, isPop);
    }

    public override void PlaySelfExitAnimation(bool isPop)
    {
        FadeShade(1, 0);
        Pieces.Exit(() =>
        {
            Loop.Guard(() => (isPop ? _data.onExit : _data.onPushOther)?.Invoke(), this);
            Popups.OnExitAnimationFinished(this);
        });
    }

    /// <summary>Makes way for a popup of its own, one at a time.</summary>
    /// <param name="returned">That has closed, and this one comes back.</param>
    protected void OpenChild(string popup, Action? returned = null)
    {
        if (currentSubPanel != "") return;
        currentSubPanel = popup;
        Pieces.MakeWayFor(popup, _data.onPushOther, Return, _data.successCallBack);

        void Return()
        {
            currentSubPanel = "";
            returned?.Invoke();
        }
    }

    void FadeShade(float from, float to)
    {
        if (!shadeButton) return;
        var group = shadeButton.Get<UiGroup>();
        if (group == null) group = shadeButton.Add<UiGroup>();
        group.Alpha = from;
        group.FadeTo(to, FadeSeconds);
    }
}
