namespace Orvin.Framework.Localization.UI;

/// <summary>Puts the text of a key on the plain or rich label of its own object.</summary>
public class UILocaleText : AbstractLocaleComponent
{
    /// <summary>
    /// Lets templates write <c>Key="..."</c> for this component. To be called before the first template is read.
    /// </summary>
    public static void RegisterShorthand() => Templates.Shorthand("Key", typeof(UILocaleText), nameof(LocaleKey));

    protected override void SetText(string text)
    {
        var label = Get<TextGraphic>();
        if (label != null) label.Text = text;
    }
}
