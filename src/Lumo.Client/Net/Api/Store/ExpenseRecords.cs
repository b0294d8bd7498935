using Lumo.App.Data;
using Lumo.App.IAP;

namespace Lumo.App.Panel;

public class ExpenseTabData
{
    /// <summary>0 diamonds, 1 bonus packs, 2 monthly cards.</summary>
    public int type;

    public string? name;
}

public class MoonCardAndBonusData : IAPProduct
{
    public string? topDesc, topValue, bottomDesc;
    public int period, periodBuyLimit, activeStatus;

    /// <summary>1 bonus pack, 2 monthly card, 3 pack for the holders of a card.</summary>
    public int category;
}

public class ExpenseDetailData : MoonCardAndBonusData
{
    public List<string> detailPictures = [];
    public string? categoryText;
    public List<ItemList> itemList = [];
    public List<CurrencyItemList> currencyItemList = [];
    public List<PrivilegeData> privilegeList = [];
}

public class MoonCardLoginPrivilegeData
{
    public List<PrivilegeData>? privilegeList;

    /// <summary>Not 0 while the user's monthly card runs.</summary>
    public int activeStatus;

    /// <summary>The diamonds that the card has brought today.</summary>
    public int paidToday;
}
