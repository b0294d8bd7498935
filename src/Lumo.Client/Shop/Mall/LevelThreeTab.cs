/*
 * Gives a kind of things a tab and a list that is made when first shown. Init labels the tab and
 * listens to its toggle, which shows or hides the list. ShowList hands the list to the shop panel,
 * switches it on, centres the tab in its strip and filters by the panel's gender.
 */
namespace Lumo.App;

/// <summary>A kind of things with a list of its own, which is kept while other tabs are shown.</summary>
public class LevelThreeTab : Component
{
    const float CentreSeconds = 0.33f;

    public Label defaultText, selectedText;
    public Toggle toggle;
    public ShopScrollController scrollViewPrefab;

    ShopPanel _shopPanel;
    ShopScrollController? _tabShopScrollController;
    string _levelTwoName = "", _categoryName = "";

    /// <param name="category">Empty for everything.</param>
    public void Init(ShopPanel panel, string levelTwo, string category)
    {
        (_shopPanel, _levelTwoName, _categoryName) = (panel, levelTwo, category);
        defaultText.Text = selectedText.Text = category == "" ? Locale.GetText(LocaleKey.ShopPanel_allText) : category;
        toggle.Changed.Add(on =>
        {
            (defaultText.Object.Active, selectedText.Object.Active) = (!on, on);
            if (on) ShowList();
            else _tabShopScrollController.OrNull()?.Object.Active = false;
        });
    }

    void ShowList()
    {
        var list = _tabShopScrollController;
        if (list == null) list = _tabShopScrollController = MakeList();
        _shopPanel.ShowList(list, _categoryName);
        list.Object.Active = true;
        Centre(_shopPanel.scrollerViewPort);
        // Applied at each showing, as the gender may have changed while another tab was open.
        list.Filter(_shopPanel.currentGenderIndex);
    }

    ShopScrollController MakeList()
    {
        var list = Copy(scrollViewPrefab, _shopPanel.body);
        var source = list.Get<ShopFilteredItemDataSource>()!;
        (source.secondCategory, source.thirdCategory) = (_levelTwoName, _categoryName);
        source.interactionDisabler = _shopPanel.interactionDisabler;
        list.UseRetry(_shopPanel.retryPanel);
        return list;
    }

    void Centre(ScrollArea strip)
    {
        Ui.Rebuild(strip.Content);
        var range = strip.Content.Area.Width - strip.Viewport.Area.Width;
        // A strip that fits has nothing to scroll, and a range of 0 would break the division
        // below.
        if (range <= 0) return;
        // The tab's middle, from the content's left edge. At 700, with a view of 400 and a range
        // of 1000, the share is (700 - 200) / 1000 = 0.5.
        var middle = Rect.LocalPosition.X + Rect.Area.X + Rect.Area.Width / 2 - strip.Content.Area.X;
        strip.Stop();
        Tween.KillAll(strip);
        Tween.To(() => strip.Normalized.X, share => strip.Normalized = new(share, 1),
            Math.Clamp((middle - strip.Viewport.Area.Width / 2) / range, 0, 1), CentreSeconds, strip);
    }
}
