using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>The way into a lucky draw, between the things of the mall.</summary>
public class ShopGachaEntranceCell : ListCell
{
    public RawImageControl coverImage;
    public RichLabel nameText, descText;
    public Button clickBtn;

    ShopGachaEntranceData? _gachaData;
    WebTextureLoader _pictures;
    UIScrollView _list;

    public void SetData(ShopGachaEntranceData gacha, WebTextureLoader pictures)
    {
        (_gachaData, _pictures) = (gacha, pictures);
        nameText.Text = gacha.name ?? "";
        descText.Text = gacha.description ?? "";
        RefreshCellView();
    }

    /// <summary>Loads the picture if it is missing.</summary>
    public override void RefreshCellView() => coverImage.Load(_pictures, _gachaData!.cover);

    protected override void OnCreated()
    {
        _list = InParents<UIScrollView>(inactive: true)!;
        clickBtn.Clicked.Add(() => UIPanelManager.Instance.PushPanel(ScreenName.GachaPanel, _gachaData));
        coverImage.Arrived += FitCover;
    }

    /// <summary>As high as the picture wants to be.</summary>
    void FitCover()
    {
        var cover = coverImage.Texture!;
        _list.SetCellViewSize(DataIndex, coverImage.Rect.Area.Width * cover.Height / cover.Width);
    }
}
