using Lumo.App.Data;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The store tab: everything that the mall has, with shortcuts above.</summary>
public class MainPanelShopPanel : CoveringTab
{
    const float ToastSeconds = 3;

    public UIScrollView allScrollRect;
    public DynamicBar dynamicBar;

    ResultWithCodeAndData<string>? _categoryResult;
    bool _fetchingCategory;

    public UIScrollView currentScrollView => allScrollRect;

    BarItem[] Presets => [dynamicBar.onePiece!, dynamicBar.topWear!, dynamicBar.headWear!];

    public override void OnLoad(object? parent)
    {
        foreach (var (preset, name, first) in new[]
        {
            (dynamicBar.onePiece!, LocaleKey.MainPanelShopPanel_OnLoad_dynamicBar_onePiece_levelTwoDisplay1,
                LocaleKey.MainPanelShopPanel_OnLoad_dynamicBar_onePiece_levelThree),
            (dynamicBar.topWear!, LocaleKey.MainPanelShopPanel_OnLoad_dynamicBar_topWear_levelTwoDisplay1,
                LocaleKey.MainPanelShopPanel_OnLoad_dynamicBar_topWear_levelThree),
            (dynamicBar.headWear!, LocaleKey.MainPanelShopPanel_OnLoad_dynamicBar_headWear_levelTwoDisplay1,
                LocaleKey.MainPanelShopPanel_OnLoad_dynamicBar_headWear_levelThree),
        })
        {
            (preset.levelTwoDisplay, preset.levelThree) = (Locale.GetText(name), Locale.GetText(first));
            Shortcut(preset, ScreenName.ShopPanel, () => new CategoryAllData
            {
                activeTab = preset.levelThree, levelTwoName = preset.levelTwoDisplay,
                levelThreeList = preset.levelThreeList, displayLevelTwoName = preset.levelTwoDisplay,
            });
        }

        Shortcut(dynamicBar.diamond!, ScreenName.DepositPanel);
        Shortcut(dynamicBar.category!, ScreenName.ShopCategoryPanel, () => _categoryResult);
        Opens(dynamicBar.roleSuit!.button, ScreenName.RoleSuitMallPanel);
        allScrollRect.Refreshing += () => FetchCategoryData().Forget();
        dynamicBar.view = allScrollRect;
    }

    public override void Refresh() => currentScrollView.LoadLatestData();

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.MainPanelShopPanel_GetPanelDisplayName);

    /// <summary>What the shortcuts lead to; nothing happens while it is being asked for.</summary>
    public async Task FetchCategoryData()
    {
        if (_fetchingCategory) return;
        _fetchingCategory = true;
        try
        {
            _categoryResult = await DataManager.Instance.Deliver(HttpManager.Instance.GetCategoryList);
        }
        finally
        {
            _fetchingCategory = false;
        }

        if (!this) return;
        if (_categoryResult.Ok)
        {
            ButtonList(_categoryResult.data);
        }
        else if (!allScrollRect.Covered)
        {
            Dialogs.Toast(
                Locale.GetText(LocaleKey.MainPanelShopPanel_FetchCategoryData_Toast, _categoryResult.error), ToastSeconds);
        }
    }

    static void Shortcut(BarItem item, string panel, Func<object?>? data = null)
    {
        item.button.Clicked.Add(() => LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.SHOP_ENTRY_CLICK, "entry_id", () => item.text.Text));
        Opens(item.button, panel, data);
    }

    /// <summary>The presets are found by their names, in the language of the backend's answer.</summary>
    void ButtonList(string? tree)
    {
        if (!HttpManager.TryReadRecord(tree, out List<CategoryData>? groups)) return;
        foreach (var part in groups.SelectMany(group => group.subCategoryList))
        {
            if (Array.Find(Presets, preset => preset.levelTwoDisplay == part.category).OrNull() is { } preset)
                preset.levelThreeList = [.. part.subCategoryList.Select(kind => kind.category)];
        }
    }
}
