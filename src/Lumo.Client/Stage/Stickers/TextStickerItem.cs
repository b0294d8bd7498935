using Lumo.App.UI;

namespace Lumo.App;

/// <summary>A short text. A press selects it; a tap on the selected one opens the popup that changes it.</summary>
public class TextStickerItem : StickerBase, IPointerDown
{
    static readonly Color UsualPlaceholder = new(0.6745f, 0.6745f, 0.6745f), UsualText = new(0.1333f, 0.1333f, 0.1333f);

    public RichLabel inputText;
    public Graphic textureBG;
    public Color placeholderColor, textColor;

    /// <summary>It has no visible ground, so that something must stand for the missing text.</summary>
    public bool noBorder;

    bool _wasSelected;

    public RichLabel? placeholder { get; private set; }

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
        placeholder.OrNull()?.Object.Active = text == "";
    }

    /// <summary>What stands for a missing text is for the user alone, not for pictures and films.</summary>
    internal void ShowPlaceholder(bool on) => placeholder.OrNull()?.Object.Active = on && inputText.Text == "";

    protected override void OnCreated()
    {
        base.OnCreated();
        if (placeholderColor.A == 0) placeholderColor = UsualPlaceholder;
        if (textColor.A == 0) textColor = UsualText;
        if (!inputText.Font) inputText.Font = UIDefaultResources.Instance.defaultRegularFont;
        if (noBorder)
        {
            placeholder = Copy(inputText, Node);
            placeholder.Text = Locale.GetText(LocaleKey.TextStickerItem_AtFirstFrame_placeholder_text);
            placeholder.Color = placeholderColor;
            textureBG.Color = textureBG.Color with { A = 0 };
        }

        Get<Button>().OrNull()?.Clicked.Add(OpenPopup);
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
