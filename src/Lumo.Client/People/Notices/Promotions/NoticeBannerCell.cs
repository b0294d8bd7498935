/*
 * Shows the picture of a banner and opens its target on a tap, once SetData has run.
 */
namespace Lumo.App;

public class NoticeBannerCell : ListCell, IPointerClick
{
    public RawImageControl banner;

    BannerData? _data;

    public void SetData(BannerData data, WebTextureLoader pictures)
    {
        _data = data;
        banner.Load(pictures, data.picture);
    }

    public void OnPointerClick(PointerEvent e) => _data?.Open();
}
