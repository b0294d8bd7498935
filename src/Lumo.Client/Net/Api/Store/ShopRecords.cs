/*
 * Holds the mall's records: listed items, their details, gacha entrances, and the page that
 * HttpManager.GetShopElementList builds from them. They are plain data with public fields.
 */
namespace Lumo.App;

/// <summary>A mall item as it is listed.</summary>
public class ShopItemData
{
    public long id;

    /// <summary>1 female, 2 male, anything else both.</summary>
    public int applyGender;

    public string? name;
    public int currencyType, price, originalPrice, isDiscount;
    public string? coverPicture, coverVideo;
    public int isOwn;
    public string? primaryCategory, secondCategory, thirdCategory;
}

/// <summary>
/// Adds the detail page's fields to those of the listed item, so it can be used wherever a
/// ShopItemData is expected.
/// </summary>
public class ProductDetailData : ShopItemData
{
    public List<string>? detailPictures;
    public string? detailVideo, description, payloadThumbnailIndex;
}

public class ShopGachaEntranceData
{
    public string? name, description;
    public string? cover, video;
    public int type, gachaId;
}

/// <summary>
/// One entry of a mall page, either an item or a gacha entrance.
/// </summary>
public class ShopElementData
{
    public const int ElementType_MallItem = 0, ElementType_Gacha = 1;

    /// <summary>
    /// One of the two constants above; it tells which of the fields below to read.
    /// GetShopElementList sets ElementType_MallItem and fills mallItem, leaving gacha null.
    /// </summary>
    public int type;
    public ShopItemData? mallItem;
    public ShopGachaEntranceData? gacha;
}

/// <summary>A page of the mall.</summary>
public class ShopElementsResult
{
    public string virtualCode = "";
    public List<ShopElementData> elements = [];
}
