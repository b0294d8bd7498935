namespace Lumo.App.Data;

/// <summary>One item of a pack that is sold for money.</summary>
public class ItemList
{
    public long id;
    public string? displayName;
    public int categoryId;
    public string? thirdCategory;
    public int bodyType, renderingStyle;
    public string? thumbnail;
    public int rarity;
    public string? description;
    public bool firstGet;
}

/// <summary>One currency of such a pack.</summary>
public class CurrencyItemList
{
    public long id;
    public string? currencyName, currencyType;
    public long currencyValue;
}

public class PrivilegeData
{
    public string? description;
}
