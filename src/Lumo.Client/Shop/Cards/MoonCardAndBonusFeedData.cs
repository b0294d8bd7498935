namespace Lumo.App.Panel;

/// <summary>A row of the lists of cards and packs.</summary>
public class MoonCardAndBonusFeedData(MoonCardAndBonusData data, int cellSize)
{
    public MoonCardAndBonusData data { get; } = data;

    public int cellSize { get; } = cellSize;
}

/// <summary>Opens the page of one card or pack.</summary>
public class ExpenseDetailArgument : ProduceAssetPanelData
{
    public MoonCardAndBonusFeedData? moonCardAndBonusFeedData;

    /// <summary>The panel below hands the back key to the popup until that has gone.</summary>
    public static void Open(string popup, MoonCardAndBonusFeedData entry)
    {
        var below = UIPanelManager.Instance.currentPanel;
        var data = new ExpenseDetailArgument
        {
            currentOption = popup,
            moonCardAndBonusFeedData = entry,
            onExit = () => below.OrNull()?.SetSubPanel(""),
        };
        below.OrNull()?.SetSubPanel(popup);
        if (!UIPopupPanelManager.Instance.PushPanel(popup, data)) data.onExit();
    }
}

static class ProductCategory
{
    public const int Pack = 1, Card = 2, CardPack = 3;
}
