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

    public static void Open(string popup, MoonCardAndBonusFeedData entry) =>
        UIPopupPanelManager.Instance.PushPanel(
            popup, new ExpenseDetailArgument { currentOption = popup, moonCardAndBonusFeedData = entry });
}

static class ProductCategory
{
    public const int Pack = 1, Card = 2, CardPack = 3;
}
