namespace Lumo.App.Panel;

/// <summary>Fills a list of parts or patterns.</summary>
public class StringPropertyScrollController : AssetMetaDataController
{
    bool _showGenderIcon;

    protected override bool ShowsBodyTypes => _showGenderIcon && base.ShowsBodyTypes;

    /// <summary>Loads the first page of a list.</summary>
    /// <param name="listName">One of the server's lists.</param>
    /// <param name="isHaveEmpty">The list begins with "none".</param>
    /// <param name="isHaveDisplayName">Rows show their names.</param>
    public void SetData(string listName, bool isHaveEmpty, bool isHaveDisplayName)
    {
        (Source.ListName, Source.IsHaveEmpty, Source.IsHaveDisplayName) = (listName, isHaveEmpty, isHaveDisplayName);
        Refresh();
    }

    public void ShowGenderIcon(bool shown) => _showGenderIcon = shown;

    protected override bool Offers(int loadingType) => loadingType is >= 9 and <= 12;
}
