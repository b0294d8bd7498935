using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Writes the text of a sticker, which shows every letter at once.</summary>
public class TextStickerSettingPopupPanel : BasePopupPanel
{
    public Button closeButton;
    public TextInput inputText;

    TextStickerData data = new();

    public override void OnLoad(object? data)
    {
        if (data is TextStickerData given) this.data = given;
        if (this.data.stickerItem.OrNull() is { } sticker && sticker.inputText.Color != sticker.placeholderColor)
            inputText.Text = sticker.inputText.Text;
        inputText.Changed.Add(TextCallBack);
        closeButton.Clicked.Add(Close);
    }

    public override void OnEnter() => inputText.Activate();

    public void TextCallBack(string value) => data.stickerItem.OrNull()?.Show(value, data.defaultText);

    protected override void OnFrame()
    {
        if (Input.BackDown) Close();
    }

    public class TextStickerData
    {
        public TextStickerItem? stickerItem;

        /// <summary>What an emptied sticker shows.</summary>
        public string defaultText = "";
    }
}
