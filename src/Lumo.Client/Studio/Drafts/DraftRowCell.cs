using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>The tile of one draft. A click opens it for publishing, or ticks it while choosing.</summary>
public class DraftRowCell : Component, IPointerClick
{
    public RawImageControl rawImage;
    public Toggle toggle;
    public SceneObject videoIcon, photoIcon;

    DraftCellData _draftCellData;
    WebTextureLoader _textureLoader;
    PictureRequest? _icon;

    public void SetData(DraftCellData data, WebTextureLoader loader, bool selecting)
    {
        (_draftCellData, _textureLoader) = (data, loader);
        toggle.Object.Active = selecting;
        toggle.SetSilently(data.isOn);
        LoadIcon(data.draftData.iconName);
    }

    /// <param name="path">A file's name in the folder of draft icons.</param>
    public void LoadIcon(string? path)
    {
        _icon ??= new PictureRequest(ShowIcon);
        var url = string.IsNullOrEmpty(path) ? null : "file://" + Path.Combine(DraftDataManager.IconFolder, path);
        if (_icon.Covers(url)) return;
        _icon.End();
        ShowIcon(null);
        if (url != null) _icon.Start(_textureLoader, url);
    }

    public void OnPointerClick(PointerEvent eventData)
    {
        if (toggle.Object.Active) return;
        ProduceStatusController.Instance.ShootType =
            Enum.TryParse<ShootType>(_draftCellData.draftData.shootType, out var shootType) ? shootType : ShootType.DEFAULT;
        UIPanelManager.Instance.PushPanel(ScreenName.ProducePublishPanel, ToPublishData(_draftCellData.draftData));
        TellIfDamaged(_draftCellData.draftData).Forget();
    }

    internal static ProducePublishData ToPublishData(DraftData draft) => new()
    {
        publishType = draft.IsVideo ? ProducePublishType.Video : ProducePublishType.Photo,
        assetPath = draft.AssetPath,
        assetSize = draft.assetSize,
        iconPath = draft.IconPath,
        thumbnails = draft.IsVideo ? [draft.ThumbnailPath] : [],
        thumbnailSize = draft.IsVideo ? [draft.thumbinalSize] : [],
        inputContent = draft.content ?? "",
        visible = draft.visible,
        stickerText = draft.stickerText,
        useMicrophone = draft.useMicrophone,
        shootType = draft.shootType
    };

    static async Task TellIfDamaged(DraftData draft)
    {
        if (!await Wait.OnWorker(() => draft.IsIntact))
            UIDialogManager.Instance.Toast(Locale.GetText("DraftPanel/Template/damaged"), 4);
    }

    protected override void OnCreated() => toggle.Changed.Add(isOn =>
    {
        _draftCellData.CallBack(_draftCellData.draftData, isOn);
        _draftCellData.isOn = isOn;
    });

    protected override void OnDestroyed() => _icon?.End();

    void ShowIcon(Texture? icon)
    {
        rawImage.Texture = icon;
        videoIcon.Active = icon && _draftCellData.draftData.IsVideo;
        photoIcon.Active = icon && !_draftCellData.draftData.IsVideo;
    }
}
