namespace Lumo.App.Panel;

/// <summary>One list of cash products, all on one page.</summary>
public abstract class ExpenseSource : JsonListDataSource<MoonCardAndBonusData, MoonCardAndBonusFeedData>
{
    const float ToastSeconds = 3;

    public CommonBlank commonBlank;

    /// <summary>The number of the list at the server.</summary>
    protected abstract int List { get; }

    protected override async Task<string?> RefreshDataAPICall()
    {
        var reply = await HttpManager.Instance.PaymentGetProductList(List);
        if (reply.IsRefused) UIDialogManager.Instance.Toast(reply.error, ToastSeconds);
        return reply.data;
    }

    protected static UIScrollViewData Entry(MoonCardAndBonusData product, int size) =>
        new(new MoonCardAndBonusFeedData(product, size), size);
}

/// <summary>Packs.</summary>
public class BonusSource : ExpenseSource
{
    public int cellSize;

    protected override int List => 1;

    protected override UIScrollViewData? PrepareScrollViewData(MoonCardAndBonusData data) => Entry(data, cellSize);
}

/// <summary>The monthly card, and the packs for those who have it.</summary>
public class MoonCardSource : ExpenseSource
{
    public int moonCardCellSize, moonbonusCellSize;

    protected override int List => 2;

    protected override UIScrollViewData? PrepareScrollViewData(MoonCardAndBonusData data) => data.category switch
    {
        ProductCategory.Card => Entry(data, moonCardCellSize),
        ProductCategory.CardPack => Entry(data, moonbonusCellSize),
        _ => null,
    };
}
