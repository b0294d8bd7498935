namespace Lumo.App.Panel;

/// <summary>The store tab.</summary>
public class MainPanelShopPanel : CoveringTab
{
    public UIScrollView allScrollRect;
    public RectNode dynamicBar;

    public UIScrollView currentScrollView => allScrollRect;

    public override void OnLoad(object? parent)
    {
        Unbuilt.Publishing.ShowEmpty(allScrollRect);
        Unbuilt.Shop.RefuseShortcuts(dynamicBar);
    }

    public override void Refresh() => currentScrollView.LoadLatestData();

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.MainPanelShopPanel_GetPanelDisplayName);
}
