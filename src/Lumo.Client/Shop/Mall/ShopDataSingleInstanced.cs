namespace Lumo.App.Data;

/// <summary>The one record of a mall item, which every card of it shows.</summary>
public class ShopDataSingleInstanced(long id) : SingleInstancedData<ShopDataSingleInstanced, ShopDataForUpdate>
{
    long _id = id;
    int _applyGender, _currencyType, _price = -1, _originalPrice, _isDiscount, _isOwn;
    string? _name = "", _coverPicture = "", _coverVideo = "";
    string? _primaryCategory = "", _secondCategory = "", _thirdCategory = "";

    public long Id => _id;
    public int ApplyGender => _applyGender;
    public string Name => _name ?? "";
    public int CurrencyType => _currencyType;

    /// <summary>-1 until it is known.</summary>
    public int Price => _price;

    public int OriginalPrice => _originalPrice;
    public int IsDiscount => _isDiscount;
    public string CoverPicture => _coverPicture ?? "";
    public int IsOwn => _isOwn;
    public string PrimaryCategory => _primaryCategory ?? "";
    public string SecondCategory => _secondCategory ?? "";
    public string ThirdCategory => _thirdCategory ?? "";

    protected override bool Merge(ShopDataForUpdate update) =>
        TakeOnce(ref _id, update.id)
        | Take(ref _primaryCategory, update.primaryCategory)
        | Take(ref _secondCategory, update.secondCategory)
        | Take(ref _thirdCategory, update.thirdCategory)
        | Take(ref _currencyType, update.currencyType)
        | Take(ref _name, update.name)
        | Take(ref _coverPicture, update.coverPicture)
        | Take(ref _coverVideo, update.coverVideo)
        | Take(ref _isDiscount, update.isDiscount)
        | Take(ref _isOwn, update.isOwn)
        | Take(ref _applyGender, update.applyGender)
        | Take(ref _price, update.price)
        | Take(ref _originalPrice, update.originalPrice);
}
