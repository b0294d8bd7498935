using System.Globalization;
using Lumo.App.Tool;

namespace Lumo;

public static class TextExtension
{
    /// <summary>Shows as much of the value as fits, and an ellipsis for the rest.</summary>
    public static void SetTextWithEllipsis(this Label textComponent, string value) =>
        textComponent.Text = DataTool.SetTextWithEllipsis(textComponent, value);

    /// <summary>At most so many characters, and the given end in place of the rest.</summary>
    public static string Shortened(this string text, int characters, string end)
    {
        var whole = new StringInfo(text);
        return whole.LengthInTextElements <= characters ? text : whole.SubstringByTextElements(0, characters) + end;
    }
}
