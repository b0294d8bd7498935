using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Fills a list of presets, of which the one tapped last is marked.</summary>
public class PresetScrollController : AssetMetaDataController
{
    const int PresetLoadingType = 13;

    /// <summary>Loads the first page of a list.</summary>
    public void InitData(string listName)
    {
        (Source.ListName, Source.IsHaveDisplayName) = (listName, true);
        Refresh();
    }

    protected override bool Offers(int loadingType) => loadingType == PresetLoadingType;

    protected override void Choose(AssetMetaData asset)
    {
        SetSelected(asset.assetName ?? "");
        base.Choose(asset);
    }
}
