namespace Lumo.App;

/// <summary>One banner of the list.</summary>
public class BannerData : Promotion
{
    public byte pictureType;
}
