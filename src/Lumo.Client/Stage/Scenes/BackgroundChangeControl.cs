using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.App.UI;
using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.App;

/// <summary>
/// What stands behind the avatars: the default stage, or a chosen picture, sky or scene. It needs the start scene.
/// </summary>
public partial class BackgroundChangeControl : Singleton<BackgroundChangeControl>
{
    const int PictureOrSky = 0, WholeScene = 9, MaskWidth = 800, MaskHeight = 1200;

    readonly RawImage _defaultRawImage = RecordingSetup.Instance.stickerCanvasBackground;
    readonly Texture? _defaultTexture = RecordingSetup.Instance.stickerCanvasBackground.Texture;
    readonly NewestWish _wish = new();
    string _scenePath = "", _currentBackGround = "";
    bool _exchanging;
    EngineObject? _sceneAsset;
    ProduceAssetModel? _currentBackGroundData, _loadingBackgroundData;
    Produce3DScene? _sceneController;
    RenderTexture? _tempRT;

    /// <summary>The sky of the default stage.</summary>
    public Material? DefaultMaterial { private get; set; } = Atmosphere.Sky;

    /// <summary>Shows a chosen picture.</summary>
    public RawImage UiBackground { get; } = RecordingSetup.Instance.background2D;

    /// <summary>
    /// As <see cref="Camera.Covered"/>: a chosen picture shrinks as far as it fills the width, and its ground stays below
    /// the feet.
    /// </summary>
    internal float Covered
    {
        set => (UiBackground.Rect.AnchorMin, UiBackground.Rect.AnchorMax) = (new(0, 0.87f * value), new(1, 1 + 0.53f * value));
    }

    public AssetLoadStates LoadState { get; private set; }

    /// <summary>The one that is shown; none on the default stage.</summary>
    public ProduceAssetModel? ShownBackGround => _currentBackGroundData;

    /// <summary>The one on its way, else the one that is shown; none on the default stage.</summary>
    public ProduceAssetModel? CurrentBackGround =>
        LoadState == AssetLoadStates.loading ? _loadingBackgroundData : _currentBackGroundData;

    /// <summary>
    /// Changes the background, after a change that is under way. When the new one cannot be had, the user is told and
    /// the old one stays. One that is overtaken by a newer choice, or by leaving the stage, is given back.
    /// </summary>
    public async Task<bool> SetNewScene(ProduceAssetModel? parseData, AssetLoadMode loadMode)
    {
        if (parseData == null) return true;
        var (address, shown) = (parseData.assetAddress ?? "", false);
        var overtaken = _wish.For(address);
        while (LoadState == AssetLoadStates.loading) await Wait.Frame();
        if (overtaken.IsCancellationRequested) return false;

        var before = LoadState;
        try
        {
            var unchanged = address == _currentBackGround || (_scenePath != "" && address == _scenePath);
            shown = unchanged || await Change(parseData, address, loadMode, overtaken);
        }
        finally
        {
            LoadState = shown ? AssetLoadStates.success
                : overtaken.IsCancellationRequested ? before : AssetLoadStates.faild;
            if (shown) _currentBackGroundData = parseData;
            _exchanging = false;
        }

        if (!shown)
        {
            if (overtaken.IsCancellationRequested) return false;
            UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.BackgroundChangeControl_SetNewScene_Toast));
            return false;
        }

        PlaceRoomPlayers();
        return true;
    }

    /// <summary>Takes over a picture or a sky, and gives it back to its bundle later.</summary>
    public async Task<bool> SetBackground(EngineObject? obj, string assetName)
    {
        if (!obj) return false;
        await DropBackground(light: true);
        HideBackdrops();
        (_sceneAsset, _currentBackGround) = (obj, assetName);
        if (obj is Material sky) Atmosphere.Sky = sky;
        if (obj is Texture picture)
        {
            (UiBackground.Texture, UiBackground.Object.Active, Atmosphere.Fog) = (picture, true, false);
            DefaultLight.OrNull()?.SetStage(false);
        }

        await Assets.ReleaseUnused();
        return true;
    }

    /// <summary>Takes over the asset of a scene. One that does not open leaves the default stage.</summary>
    /// <param name="covered">Nobody sees the stage meanwhile.</param>
    public async Task<bool> SetScene(string path, EngineObject? sceneObj, bool covered = false)
    {
        if (path == _scenePath) return true;
        await DropBackground(light: false, covered);
        await Scenes.Load(path);
        (_scenePath, _sceneAsset) = (path, sceneObj);
        if (Scenes.Get(path) is not { } scene)
        {
            await DropBackground(light: true);
            return false;
        }

        Scenes.Active = scene;
        TakeStage(StageOf(path));
        CloseBackgroundMask();
        Assets.ReleaseUnused().Forget();
        return true;
    }

    /// <summary>Drops the background, and the one that is on its way.</summary>
    /// <param name="light">False: the default stage goes too, and the mask stays for the scene that follows.</param>
    public async Task ReturnDefault(bool light)
    {
        _wish.Drop();
        while (_exchanging) await Wait.Frame();
        await DropBackground(light);
    }

    /// <summary>Covers the stage with its last picture.</summary>
    public async Task ShowBackgroundMask()
    {
        await Wait.FrameEnd();
        if (_tempRT) return;

        var camera = App.Instance.mainCamera;
        var target = camera.Target;
        camera.Target = _tempRT = RenderTexture.Temporary(MaskWidth, MaskHeight, TextureForm.Color8);
        camera.Render();
        camera.Target = target;
        (_defaultRawImage.Texture, _defaultRawImage.Object.Active) = (_tempRT, true);
    }

    public void CloseBackgroundMask()
    {
        _tempRT.OrNull()?.Release();
        (_tempRT, _defaultRawImage.Texture, _defaultRawImage.Object.Active) = (null, _defaultTexture, false);
    }

    public override string ToString()
    {
        var text = "==================Scene==================\n\n";
        if (downloadingScene != "")
            text += $"-----------下载中...-----------\nScene: {downloadingScene}\nProgress: {downloadingProgress}\n\n";
        if (_loadingBackgroundData != null) text += $"-----------加载中...-----------\n{Lines(_loadingBackgroundData)}";
        text += $"加载结果: {LoadState}\n\n";
        if (!_sceneController) return text;

        var shown = _currentBackGroundData == null ? $"Scene: {DEFAULT_LIGHT}\n" : Lines(_currentBackGroundData);
        return $"{text}-----------场景数据-----------\n{shown}Elements: {_sceneController}";

        static string Lines(ProduceAssetModel model) => $"Scene: {model.assetName}\nAsset: {model.assetAddress}\n";
    }

    /// <summary>The room puts its players where the new background has room for them.</summary>
    partial void PlaceRoomPlayers();

    async Task DropBackground(bool light, bool covered = false)
    {
        if (light && _currentBackGroundData == null && _scenePath == "" && _currentBackGround == "") return;
        if (!covered) await ShowBackgroundMask();
        if (_scenePath != "")
        {
            _sceneController.OrNull()?.ClearElements();
            await Scenes.Unload(_scenePath);
        }

        (UiBackground.Texture, UiBackground.Object.Active) = (null, false);
        (Atmosphere.Fog, Atmosphere.Sky) = (false, DefaultMaterial);
        AssetManager.Instance.DestroyInstance(_sceneAsset);
        (_sceneAsset, _scenePath, _currentBackGround, _currentBackGroundData, _shown) = (null, "", "", null, null);

        await (light ? LoadDefaultLight() : UnloadDefaultLight());
        if (light)
        {
            // Whoever comes next chooses a backdrop only a moment later, and would be seen before a white wall until then.
            ShowBackdrop(_defaultLightRawImagePost, UIDefaultResources.Instance.DefaultLightDark2DBG, 1);
            CloseBackgroundMask();
        }

        Assets.ReleaseUnused().Forget();
    }

    Task<bool> Change(
        ProduceAssetModel model, string address, AssetLoadMode loadMode, CancellationToken overtaken)
    {
        (LoadState, _loadingBackgroundData) = (AssetLoadStates.loading, model);
        var change = LoadAndShow(model.assetType, address, overtaken);
        return loadMode == AssetLoadMode.Silent
            ? change
            : UIDialogManager.Instance.WhileLoading(change, new() { assets = [address] }, _wish.Drop);
    }

    async Task<bool> LoadAndShow(int type, string address, CancellationToken overtaken)
    {
        if (type is not (PictureOrSky or WholeScene)) return true;
        var assets = AssetManager.Instance;
        var asset = (await assets.LoadAssetAsync<EngineObject>(address, AssetLoadMode.Silent, overtaken)).asset;
        if (overtaken.IsCancellationRequested) assets.DestroyInstance(asset);
        if (!asset || overtaken.IsCancellationRequested) return false;

        // Nobody may fall while the ground is exchanged.
        var restorePhysics = LumoPhysics.Instance.Suspend();
        _exchanging = true;
        try
        {
            return await (type == WholeScene ? SetScene(address, asset) : SetBackground(asset, address));
        }
        finally
        {
            CloseBackgroundMask();
            restorePhysics();
        }
    }
}
