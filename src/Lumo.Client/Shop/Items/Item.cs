using Lumo.App.UI;

namespace Lumo;

public enum TextDisplayType { Horizontal, Vertical }

/// <summary>One tile of a dialog that lists items or currencies.</summary>
public class Item : Component
{
    public Image coverPicture;
    public RawImageControl icon;
    public Label productNameText;
    public SizeFit contentSizeFitter;

    /// <param name="iconName">The address of a picture, or the word of a currency; used without a texture.</param>
    /// <param name="displayType">Whether the name grows in width or in height.</param>
    public void SetData(string? iconName, Texture? texture, string displayName, TextDisplayType displayType)
    {
        contentSizeFitter.Horizontal = displayType == TextDisplayType.Vertical ? Fit.Free : Fit.Preferred;
        productNameText.Text = displayName;

        var remote = icon.Get<WebTextureImage>()!;
        remote.CleanTexture();
        icon.Texture = texture ? texture : BuiltInIcon(iconName);
        if (icon.Texture == null && !string.IsNullOrEmpty(iconName)) remote.SetTexture(iconName);
    }

    static Texture? BuiltInIcon(string? name) => name switch
    {
        "diamond" => UIDefaultResources.Instance.diamond,
        "coin" => UIDefaultResources.Instance.coin,
        "sparkle" => UIDefaultResources.Instance.sparkle,
        "gacha-coin" => UIDefaultResources.Instance.gachaCoin,
        "body-slot" => UIDefaultResources.Instance._bodySlot,
        _ => null
    };
}
