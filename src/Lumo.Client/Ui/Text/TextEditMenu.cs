/*
 * Lays out, places and fades the row of buttons. ShowAt expects its caller to have switched the
 * single buttons on or off already, since it measures the row before placing it. BlocksPointers
 * also serves as the mark that the menu is open, and both directions share _fade.
 */
namespace Lumo.App.UI;

/// <summary>The row of buttons that a <see cref="LumoTextInputControl"/> shows beside its caret or selection.</summary>
public class TextEditMenu : Component
{
    const float FadeTime = 0.2f, Radius = 20, Gap = 20, Indent = 6;

    public UiGroup popupCanvasGroup;
    public RectNode popupRoot;
    public Button cutButton, copyButton, pasteButton, selectButton, selectAllButton, returnButton;

    Tween? _fade;

    /// <summary>Above the lines, or below them where there is no room. Both boxes are in this object's space.</summary>
    public void ShowAt(RectF lines, RectF allowed)
    {
        Object.Active = true;
        Node.MoveLast();
        PrepareButtons();
        // The row's size depends on which buttons are active, so it is laid out before being
        // measured.
        Ui.Rebuild(popupRoot);

        var size = popupRoot.Area.Size;
        var x = MathF.Min(lines.X + Indent, allowed.X + allowed.Width - size.X);
        var y = lines.Y + lines.Height + Gap;
        // With lines from 700 to 730, a row 60 high would reach from 750 to 810; if the allowed
        // top is 800, it goes to 620 instead.
        if (y + size.Y > allowed.Y + allowed.Height) y = lines.Y - Gap - size.Y;
        popupRoot.LocalPosition = new Vector3(MathF.Round(x), MathF.Round(y), 0);
        popupCanvasGroup.BlocksPointers = true;
        FadeTo(1);
    }

    public void Hide()
    {
        // A second call during the fade would otherwise start it anew.
        if (!popupCanvasGroup.BlocksPointers) return;
        popupCanvasGroup.BlocksPointers = false;
        FadeTo(0).OnDone(() => Object.Active = false);
    }

    Tween FadeTo(float alpha)
    {
        // A fade-out still running must not work against a menu that is being shown again.
        _fade?.Kill();
        return _fade = popupCanvasGroup.FadeTo(alpha, FadeTime);
    }

    void PrepareButtons()
    {
        var shown = new List<Button>();
        popupRoot.AllInChildren(shown);
        foreach (var button in shown)
        {
            // Only the outer ends of the row are round; a single button is both first and last and
            // gets all four corners.
            var (left, right) = (button == shown[0] ? Radius : 0, button == shown[^1] ? Radius : 0);
            button.Get<RoundedCorners>().OrNull()?.Radii = new Vector4(left, right, right, left);
            button.TakesFocus = false;
        }
    }
}
