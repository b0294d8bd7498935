using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Writes the text of a sticker, which shows every letter at once.</summary>
public class TextStickerSettingPopupPanel : BasePopupPanel
{
    public Button closeButton;
    public TextInput inputText;

    TextStickerData _sticker = new();

    public override void OnLoad(object? data)
    {
        if (data is TextStickerData given) _sticker = given;
        if (_sticker.stickerItem.OrNull() is { } sticker && sticker.inputText.Color != sticker.placeholderColor)
            inputText.Text = sticker.inputText.Text;
        inputText.Changed.Add(TextCallBack);
        closeButton.Clicked.Add(Close);
        ShowSticker(false);
    }

    public override void OnEnter() => inputText.Activate();

    public override void OnUnload() => ShowSticker(true);

    public void TextCallBack(string value) => _sticker.stickerItem.OrNull()?.Show(value, _sticker.defaultText);

    /// <summary>While it is written, the text shows in the field alone.</summary>
    void ShowSticker(bool shown)
    {
        if (_sticker.stickerItem.OrNull() is not { } sticker) return;
        sticker.Object.Active = shown;
        var stickers = StickersControl.Instance;
        stickers.Border.Object.Active = shown && stickers.selectedSticker;
    }

    public class TextStickerData
    {
        public TextStickerItem? stickerItem;

        /// <summary>What an emptied sticker shows.</summary>
        public string defaultText = "";
    }
}
