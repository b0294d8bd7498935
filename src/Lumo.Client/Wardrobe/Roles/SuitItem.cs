using Lumo.App.UI;

namespace Lumo.App.Panel;

/// <summary>A piece of a role suit. A tap shows it in large.</summary>
public class SuitItem : Component
{
    public Label DisplayText;
    public WebTextureImage ThumbnailTexture;
    public Image BackGround, StarIcon;

    SuitItemData? _item;

    public void SetData(SuitItemData item)
    {
        _item = item;
        DisplayText.Text = item.displayName ?? "";
        BackGround.Sprite = UIDefaultResources.Instance.GetSuitItemCellBackground(item.rarity);
        StarIcon.Sprite = UIDefaultResources.Instance.GetSuitItemCellStarIcon(item.rarity);
        ThumbnailTexture.SetTexture(item.thumbnail);
    }

    protected override void OnCreated() =>
        Get<Button>()!.Clicked.Add(() => UIDialogManager.Instance.ShowSuitItemDialog(_item, null));
}
