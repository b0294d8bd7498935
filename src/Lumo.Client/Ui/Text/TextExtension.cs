using Lumo.App.Tool;

namespace Lumo;

public static class TextExtension
{
    /// <summary>Shows as much of the value as fits, and an ellipsis for the rest.</summary>
    public static void SetTextWithEllipsis(this Label textComponent, string value) =>
        textComponent.Text = DataTool.SetTextWithEllipsis(textComponent, value);
}
