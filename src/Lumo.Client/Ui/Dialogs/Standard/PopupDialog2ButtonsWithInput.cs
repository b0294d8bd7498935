namespace Lumo.App.Panel;

public class PopupDialog2ButtonsWithInput : TwoButtonDialog
{
    const float LiftSeconds = 0.3f, LiftMargin = 50;

    public TextInput iptContent;
    public TextGraphic placeholder;

    /// <summary>The window, which makes room for an on-screen keyboard while the input is selected.</summary>
    public RectNode rectPanel;

    bool _isMoveEnd;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        SetUp(title, buttonTexts, defaultButton);
        placeholder.Text = content;
        iptContent.Selected.Add(_ => Lift(SoftKeyboard.Height > 0));
        iptContent.Submitted.Add(_ => OnClick(defaultButton != 0 ? 1 : 0));
    }

    public override void OnStays() => BeginTyping().Forget();

    protected override void OnStarted() => BeginTyping().Forget();

    async Task BeginTyping()
    {
        // The dialog fades in first.
        await Wait.Until(() => !iptContent || iptContent.Usable);
        if (!iptContent || iptContent.Editing) return;
        iptContent.Activate();
        (iptContent.SelectionAnchor, iptContent.SelectionFocus) = (0, iptContent.Text.Length);
    }

    protected override void OnClick(int result) =>
        UIDialogManager.Instance.DialogResult(this, result, iptContent.Text == "" ? placeholder.Text : iptContent.Text);

    void Lift(bool up)
    {
        if (_isMoveEnd == up) return;
        _isMoveEnd = up;
        Tween.KillAll(rectPanel);
        rectPanel.MoveYTo(up ? rectPanel.Area.Height * 0.5f + LiftMargin : 0, LiftSeconds).RealTime();
    }

    protected override void OnFrame()
    {
        base.OnFrame();

        // Pressing a button deselects the input; the button must not slide away from under the pointer before the
        // release.
        if (!iptContent.Editing && Input.TouchCount == 0) Lift(false);
    }
}
