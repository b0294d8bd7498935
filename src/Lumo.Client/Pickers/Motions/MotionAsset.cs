using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>A motion as something to shoot with.</summary>
public sealed class MotionAsset : CreateAMD_CommonData
{
    public MotionAsset(ActionMetaData action)
    {
        Action = action;
        var asset = action.amdList?.FirstOrDefault();
        (id, displayName, thumbnail) = (action.id, action.displayName ?? "", action.thumbnail ?? "");
        (bodyType, assetName, assetAuthor) = (action.bodyType, asset?.assetName ?? "", asset?.assetAuthor ?? "");
        (loadingType, isDefault) = (asset?.loadingType ?? 0, asset?.isDefault ?? false);
    }

    public ActionMetaData Action { get; }

    /// <summary>Its row names the friendship that it and the following rows need.</summary>
    public bool OpensLevel { get; init; }
}
