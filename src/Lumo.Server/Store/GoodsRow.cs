using Lumo.Server.Money;

namespace Lumo.Server.Store;

/// <summary>A thing in the mall as the client reads it, in lists and alone.</summary>
internal sealed record GoodsRow
{
    public int Id { get; init; }

    /// <summary>The body that it is made for; 0 for both.</summary>
    public int ApplyGender { get; init; }

    public required string Name { get; init; }
    public Currency CurrencyType { get; init; }
    public int Price { get; init; }
    public int OriginalPrice { get; init; }
    public int IsDiscount => OriginalPrice > Price ? 1 : 0;
    public required string CoverPicture { get; init; }
    public required string CoverVideo { get; init; }
    public int IsOwn { get; init; }
    public required string PrimaryCategory { get; init; }
    public required string SecondCategory { get; init; }
    public required string ThirdCategory { get; init; }
    public required string[] DetailPictures { get; init; }
    public required string DetailVideo { get; init; }
    public required string Description { get; init; }
    public string PayloadThumbnailIndex => Gifts.All;
}
