namespace Lumo.App.Data;

/// <summary>News of one mall item. Negative numbers and empty texts are not given.</summary>
public class ShopDataForUpdate
{
    public long id = -1;
    public int applyGender = -1;
    public string name = "";
    public int currencyType = -1, price = -1, isDiscount = -1, originalPrice = -1;
    public string coverPicture = "", coverVideo = "";
    public int isOwn = -1;
    public string primaryCategory = "", secondCategory = "", thirdCategory = "";

    public static ShopDataForUpdate Of(ShopItemData item) => new()
    {
        id = item.id, applyGender = item.applyGender, name = item.name ?? "", currencyType = item.currencyType,
        price = item.price, isDiscount = item.isDiscount, originalPrice = item.originalPrice,
        coverPicture = item.coverPicture ?? "", coverVideo = item.coverVideo ?? "", isOwn = item.isOwn,
        primaryCategory = item.primaryCategory ?? "", secondCategory = item.secondCategory ?? "",
        thirdCategory = item.thirdCategory ?? "",
    };
}
