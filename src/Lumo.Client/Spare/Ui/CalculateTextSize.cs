namespace Lumo;

/// <summary>Measures texts with a label, so that lists know the heights of cells that do not exist yet.</summary>
public class CalculateTextSize : Component
{
    public enum TextType { text, textPro }

    public TextType textType;

    [Stored] Label? _text;
    [Stored] RichLabel? _richTextLabel;

    TextGraphic? Measurer => textType switch
    {
        TextType.text => _text,
        TextType.textPro => _richTextLabel,
        _ => null
    };

    public void SetText(string content) => Measurer.OrNull()?.Text = content;

    public float ReturnHightSize() => Measurer.OrNull()?.PreferredHeight ?? -1;

    public float ReturnWidthSize() => Measurer.OrNull()?.PreferredWidth ?? -1;
}
