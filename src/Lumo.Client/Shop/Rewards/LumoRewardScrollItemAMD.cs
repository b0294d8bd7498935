namespace Lumo.App.UI;

/// <summary>Tells of a gained asset, with its thumbnail.</summary>
public class LumoRewardScrollItemAMD() : LumoRewardScrollItem(height: 130)
{
    public RawImageControl icon;

    public override void SetData(
        LumoScrollItemDataBase data, WebTextureLoader textureLoader, Action<LumoScrollItem>? onItemRemove)
    {
        base.SetData(data, textureLoader, onItemRemove);
        icon.Load(textureLoader, data.iconPath);
    }
}
