using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>A place to shoot at. Whoever made it is named once it stands.</summary>
public class BackGroundCell : CreateCommonSmallCell
{
    protected sealed override async Task<bool> Apply(ProduceAssetModel model)
    {
        if (!await Place(model)) return false;
        CurrentCellData.Instance.SetCurrentBackGroundAuthorName(model.assetAuthor);
        return true;
    }

    protected virtual Task<bool> Place(ProduceAssetModel model) => base.Apply(model);
}
