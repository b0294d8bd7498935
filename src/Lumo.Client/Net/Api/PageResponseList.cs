namespace Lumo;

/// <summary>One page of banners or pop-ups.</summary>
public class PageResponseList<T>
{
    public string? code, desc;
    public List<T>? data;

    /// <summary>The cursor of the next page.</summary>
    public string? lastId;
}
