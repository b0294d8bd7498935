using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>A cell that shows a part of the avatar and opens the list of parts.</summary>
public class AssetChangeButton : EditorCell
{
    public RawImage image;
    public Texture emptyIcon;

    /// <summary>Otherwise the cell keeps the picture of its template.</summary>
    public bool isNeedLoadIcon;

    public RichLabel displayText;

    AssetThumbnail? _thumbnail;

    /// <summary>The chooser gets this very record; none before the first binding.</summary>
    public AssetChangePanelData? data { get; private set; }

    protected override RectNode Picture => image.Rect;

    protected override TextGraphic Caption => displayText;

    /// <summary>The names of the parts that are worn; the picture shows the last one.</summary>
    protected virtual IEnumerable<string> Worn => data == null ? [] : [data.currentSelection];

    public void SetData(
        CharacterAssetController controller, string assetListName, string currentValue, bool haveNone,
        AssetChangeCallback? callback, CharacterAssetInfoBase? part, bool haveDisplayName) =>
        SetData(new()
        {
            characterAssetController = controller, clothesType = assetListName, currentSelection = currentValue,
            haveNoneSelection = haveNone, callback = callback, assetInfo = part, haveDisplayname = haveDisplayName,
        });

    public void SetData(AssetChangePanelData record)
    {
        data = record;
        RefreshIcon();
    }

    /// <param name="text">None or an empty one keeps the name.</param>
    /// <param name="texture">None keeps the picture.</param>
    public void SetButtonDisplay(string? text, Texture? texture)
    {
        if (!string.IsNullOrEmpty(text)) displayText.Text = text;
        if (texture) image.Texture = texture;
    }

    public void RefreshIcon()
    {
        if (!isNeedLoadIcon || !Running || Worn.LastOrDefault() is not { } name) return;
        _thumbnail ??= new AssetThumbnail(image);
        _thumbnail.Show(name, empty: name == "" ? emptyIcon : null).Forget();
    }

    public void CleanUp() => _thumbnail?.Release();

    public virtual void OnClick()
    {
        if (data != null) UIPanelManager.Instance.PushPanel(ScreenName.AssetChangePanel, data);
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(OnClick);

    protected override void OnEnabled() => RefreshIcon();

    protected override void OnDestroyed() => CleanUp();
}
