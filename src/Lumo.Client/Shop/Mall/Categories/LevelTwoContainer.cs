/*
 * Shows one part of the mall as a list cell with a title, a grid of its kinds and a button for all
 * of them. SetData fills the grid, and each kind cell remembers its part and kind for its own
 * button. Both buttons meet in Open, which logs the click and then leads to the top-up or to the
 * shop panel.
 */
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>One part of the mall with the kinds of things in it.</summary>
public class LevelTwoContainer : ListCell
{
    public Label lvTwoTitle;
    public GridGroup levelThreeGrid;
    public Button allButton;
    public LevelThreeCategoryContainer levelThreeCellPrefab;

    readonly List<LevelThreeCategoryContainer> _lvlThree = [];
    CategoryData? _cData;

    public void SetData(CategoryData part, WebTextureLoader pictures)
    {
        if (part == _cData) return;
        _cData = part;
        lvTwoTitle.Text = part.category;
        var kinds = part.subCategoryList;
        // Only the first kind decides: its type must be 0. An empty list hides the button too.
        allButton.Object.Active = kinds is [{ type: 0 }, ..];
        while (_lvlThree.Count < kinds.Count) _lvlThree.Add(Copy(levelThreeCellPrefab, levelThreeGrid.Node));
        // Cells are kept for reuse. Going from 5 kinds to 3 fills the first three and hides the
        // other two, which a longer part shows again.
        for (var i = 0; i < _lvlThree.Count; i++)
        {
            _lvlThree[i].Object.Active = i < kinds.Count;
            if (i < kinds.Count) _lvlThree[i].SetData(part, kinds[i], pictures);
        }
    }

    /// <param name="kind">None for all of them.</param>
    internal static void Open(CategoryData part, CategoryData? kind)
    {
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.SHOP_CATEGORY_CLICK, "category", () => (kind ?? part).category);
        // This kind has no page in the shop, so the method must return before the panel is pushed.
        if (kind is { type: 1 })
        {
            Funds.TopUp();
            return;
        }

        UIPanelManager.Instance.PushPanel(ScreenName.ShopPanel, new CategoryAllData
        {
            levelTwoName = part.category, displayLevelTwoName = part.category, activeTab = kind?.category ?? "",
            levelThreeList = [.. part.subCategoryList.Select(inner => inner.category)],
        });
    }

    protected override void OnCreated() => allButton.Clicked.Add(() => Open(_cData!, null));
}

/// <summary>One kind of things, or the way to more diamonds.</summary>
public class LevelThreeCategoryContainer : Component
{
    public RawImageControl categoryIconImage;
    public Label categoryName;
    public Button categoryButton;

    CategoryData _part, _kind;

    public void SetData(CategoryData part, CategoryData kind, WebTextureLoader pictures)
    {
        (_part, _kind) = (part, kind);
        categoryName.Text = kind.category;
        categoryIconImage.Load(pictures, kind.icon);
    }

    protected override void OnCreated() => categoryButton.Clicked.Add(() => LevelTwoContainer.Open(_part, _kind));
}
