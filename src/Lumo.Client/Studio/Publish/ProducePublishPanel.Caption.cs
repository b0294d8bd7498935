using Lumo.App;
using Lumo.App.Data;

namespace Lumo;

// What is written about a work.
public partial class ProducePublishPanel
{
    const char StickerMark = '‡';

    /// <summary>Those of the take, else those that are on the stage now.</summary>
    string StickerTexts =>
        data?.stickerText is { Length: > 0 } texts ? texts : StickersControl.Instance.GetText();

    Task<ResultWithCodeAndData<string>> PublishToServer(string asset, string thumbnails) =>
        HttpManager.Instance.SendStreamToServer(
            $"{(int)data!.publishType}", messageInput.Text, asset, thumbnails, visible,
            $"{ProduceStatusController.Instance.ShootType}", StickerTexts.TrimEnd(StickerMark), null, null, null);
}
