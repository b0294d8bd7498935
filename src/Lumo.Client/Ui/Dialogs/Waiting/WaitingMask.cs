using Lumo.App.Tool;

namespace Lumo.App.Panel;

/// <summary>
/// A card with a ring and a text that blocks the screen. It is reused, also in the middle of its exit.
/// </summary>
public abstract class WaitingMask : BaseDialog
{
    const float BackgroundAlpha = 0.7f, ExitSeconds = 0.3f;

    /// <summary>Measures how much text fits.</summary>
    public Label contentMask;

    public Label contentText;
    public RectNode layout;
    public Image background, loadingImage;

    float _opacity = 1;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <summary>The callback never runs when the mask is shown again meanwhile.</summary>
    public void PlayExitAnimation(Action callback) =>
        Tween.To(() => _opacity, SetOpacity, 0, ExitSeconds, this).RealTime().OnDone(callback);

    protected void Show(string content)
    {
        Tween.KillAll(this);
        SetOpacity(1);
        contentText.Text = DataTool.SetTextWithEllipsis(contentMask, content);
        Ui.Rebuild(layout);
    }

    protected virtual void SetOpacity(float value)
    {
        _opacity = value;
        SetAlpha(loadingImage, value);
        SetAlpha(contentText, value);
        SetAlpha(background, value * BackgroundAlpha);
    }

    protected static void SetAlpha(Graphic graphic, float alpha) => graphic.Color = graphic.Color with { A = alpha };
}
