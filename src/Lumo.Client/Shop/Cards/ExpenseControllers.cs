namespace Lumo.App.Panel;

public class BonusController : CellListController<MoonCardAndBonusFeedData, BonusCell>
{
    public BonusCell bonusCell;

    protected override BonusCell Template => bonusCell;

    protected override void Fill(BonusCell cell, UIScrollViewData entry) => cell.UpdateData(entry, Pictures);
}

public class MoonCardController : ListController
{
    public MoonCardAndMoonBonusCell moonCardPrefab, moonBonusPrefab;

    public override ListCell? GetCellForData(object? data) => (data as MoonCardAndBonusFeedData)?.data.category switch
    {
        ProductCategory.Card => moonCardPrefab,
        ProductCategory.CardPack => moonBonusPrefab,
        _ => null,
    };

    public override void SetDataForCell(ListCell cell, UIScrollViewData data) =>
        ((MoonCardAndMoonBonusCell)cell).UpdateData(data, Pictures);
}
