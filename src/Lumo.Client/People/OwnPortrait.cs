using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo;

public static class OwnPortrait
{
    /// <summary>Shows the user their own face, and a drawn one until it is there.</summary>
    public static async Task ShowOwn(this RawImageControl control)
    {
        control.Texture = UIDefaultResources.Instance.defaultProfileHead;
        var data = DataManager.Instance;
        var picture = await data.DownloadProfilePicture(data.userInfo?.avatar, PhotoType.Head, isSelf: true);
        if (control && picture) control.Texture = picture;
    }
}
