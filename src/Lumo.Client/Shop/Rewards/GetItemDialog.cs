using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo.App.Panel;

/// <summary>What the user has just received, three tiles a row. More than two rows scroll.</summary>
public class GetItemDialog : BaseDialog
{
    const float OneLine = 48, WideWindow = 936, NarrowWindow = 787;

    public Button SureButton;
    public Item item;
    public RectNode parentTransform, window;
    public Image bg;
    public LayoutItem ViewPort;
    public ScrollArea scrollRect;
    public SceneObject spaceBox;
    public RichLabel measureText;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void Init(DataManager.UserItemDisplay[] items, bool hideBackground)
    {
        var tileHeight = item.Rect.Area.Height;
        bg.Object.Active = !hideBackground;
        window.SetSize(Axis.Horizontal, items.Length > 1 ? WideWindow : NarrowWindow);
        ViewPort.Height = items.Length switch
        {
            <= 3 => tileHeight,
            <= 6 => 2 * tileHeight + 60,
            _ => 2 * tileHeight + 240
        };
        scrollRect.Enabled = items.Length > 6;
        spaceBox.Active = items.Length > 3 && FitsOneLine($"{items[0].displayName}×{items[0].count}");
        parentTransform.Get<GridGroup>()!.Columns = Math.Min(items.Length, 3);
        foreach (var received in items) AddTile(received, alone: items.Length == 1);

        if (items.Any(received => received.currencyType != CurrencyType.NONE || received.icon is "diamond" or "coin"))
        {
            DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
        }

        Bind(SureButton, 0);
    }

    void AddTile(DataManager.UserItemDisplay received, bool alone)
    {
        var name = received.displayName ?? "";
        var wraps = !alone && !FitsOneLine($"{name}×{received.count}");
        var text = $"{name}{(wraps && FitsOneLine(name) ? "\n" : "")}<color=#FF4B31>×{received.count}</color>";
        var texture = UIDefaultResources.Instance.GetCurrencyIconTexture((int)received.currencyType);
        Copy(item, parentTransform)
            .SetData(received.icon, texture, text, wraps ? TextDisplayType.Vertical : TextDisplayType.Horizontal);
    }

    bool FitsOneLine(string text) => measureText.Measure(text, measureText.Rect.Area.Width).Y <= OneLine;
}
