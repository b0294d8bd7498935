using Lumo.App.UI;

namespace Lumo.App;

/// <summary>A short text. A press selects it; a tap on the selected one opens the popup that changes it.</summary>
public class TextStickerItem : StickerBase, IPointerDown
{
    static readonly Color UsualPlaceholder = new(0.6745f, 0.6745f, 0.6745f), UsualText = new(0.1333f, 0.1333f, 0.1333f);

    public RichLabel inputText;
    public Graphic textureBG;
    public Color placeholderColor, textColor;

    /// <summary>It has no visible ground.</summary>
    public bool noBorder;

    bool _wasSelected;

    /// <summary>Stands for a missing text.</summary>
    public RichLabel placeholder { get; private set; }

    public override float Zoom => Node.LocalScale.X;

    public override Vector2 ShownSize => Rect.Area.Size * Zoom;

    public override void SetScale(float x, float y) => Node.LocalScale = new Vector3(x, x, 1);

    public void OnPointerDown(PointerEvent e)
    {
        _wasSelected = StickersControl.Instance.selectedSticker == this;
        if (!_wasSelected) StickersControl.Instance.SetSelectSticker(this);
    }

    /// <summary>An empty text leaves the default one, in the placeholder's colour.</summary>
    public void Show(string text, string defaultText)
    {
        (inputText.Text, inputText.Color) = text == "" ? (defaultText, placeholderColor) : (text, textColor);
        placeholder.Object.Active = text == "";
    }

    /// <summary>A sticker without a text is for the user alone, not for pictures and films.</summary>
    internal void ShowPlaceholder(bool on)
    {
        var isEmpty = inputText.Text == "";
        (placeholder.Object.Active, textureBG.Object.Active) = (on && isEmpty, on || !isEmpty);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (placeholderColor.A == 0) placeholderColor = UsualPlaceholder;
        if (textColor.A == 0) textColor = UsualText;
        if (!inputText.Font) inputText.Font = UIDefaultResources.Instance.defaultRegularFont;
        if (noBorder) textureBG.Color = textureBG.Color with { A = 0 };
        placeholder = Copy(inputText, Node);
        placeholder.Text = Locale.GetText(LocaleKey.TextStickerItem_AtFirstFrame_placeholder_text);
        placeholder.Color = placeholderColor;
        if (Get<Button>().OrNull() is { } button)
        {
            button.Clicked.Add(OpenPopup);
            button.CountsTwice = true;
        }

        Show(inputText.Text, "");
    }

    void OpenPopup()
    {
        if (!_wasSelected) return;
        UIPopupPanelManager.Instance.PushPanel(
            ScreenName.TextStickerSettingPopupPanel,
            new TextStickerSettingPopupPanel.TextStickerData { stickerItem = this });
    }
}
