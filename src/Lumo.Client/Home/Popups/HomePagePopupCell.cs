namespace Lumo.App;

/// <summary>One announced page. A tap follows its destination.</summary>
public class HomePagePopupCell : ListCell, IPointerClick
{
    public RawImageControl roleThumbnail;

    HomePagePopupData? _homePagePopupData;

    public void SetData(HomePagePopupData page, WebTextureLoader loader)
    {
        _homePagePopupData = page;
        roleThumbnail.Load(loader, page.picture);
    }

    public void OnPointerClick(PointerEvent e) => _homePagePopupData?.Open();
}
