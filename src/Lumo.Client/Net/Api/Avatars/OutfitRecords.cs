using Lumo.App;

namespace Lumo;

/// <summary>The offer of one more avatar slot.</summary>
public class BodySlotData
{
    public ShopItemData? productDTO;
    public int currencyType, price, totalPurchaseCount, remainPurchaseCount;
}

/// <summary>The outcome of buying an avatar slot.</summary>
public class PayloadAndUserPropertyDT0V1
{
    public int currencyType, propertyAmount, bodySlotCount;
    public string? displayName, type;
}

/// <summary>A ready-made outfit set of the catalogue.</summary>
public class RoleSuitData
{
    public int id;
    public string? displayName, cover;
    public int rarity, bodyType;

    /// <summary>Items collected, items in all.</summary>
    public int[]? progress;

    public int status;
}

public class RoleSuitDetailData : RoleSuitData
{
    public string? thumbnail, virtualId, background;
}

public class TabListData
{
    public int tabId, noticeCount;
}

public class BodySuitTabData
{
    public List<TabListData>? tabList;
    public RoleSuitDetailData? character;
}

/// <summary>An avatar dressed in a role suit.</summary>
public class SuitCharacterConfigData
{
    public string? bodyConfig, thumbnail;
}

public class SuitItemData
{
    public long id;
    public string? displayName;
    public int categoryId;
    public string? thirdCategory;
    public int bodyType, renderingStyle;
    public string? thumbnail;
    public int rarity;
    public string? description;
    public bool isOwn;
}

public class BodySuitItemData
{
    public List<SuitItemData>? commonItems, extraItems;
}

/// <summary>A chapter of a role suit's story; it is open when <see cref="unlock"/> is 1.</summary>
public class StoryData
{
    public long id;
    public string? title;
    public int unlock, unlockNum, status;
}

/// <summary>An outfit that the user saved.</summary>
public class CustomizeSuitData
{
    public long id;
    public string? name;
    public int bodyType;
    public string? thumbnail, suitConfig;
}

/// <summary>The offer of one more outfit slot.</summary>
public class CustomizeSuitPurchaseInfo
{
    public int price, currencyType;
    public bool hasEnoughCurrency;
}

public class CustomizeSuitSlot
{
    public int totalCount, usedCount, remainCount;
}
