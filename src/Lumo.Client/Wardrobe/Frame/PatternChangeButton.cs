using Lumo.Character;
using static Lumo.App.Panel.PatternChangePanel;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>A cell that shows a pattern of the avatar and opens the list of patterns.</summary>
public class PatternChangeButton : EditorCell
{
    /// <summary>
    /// A stored value that stands for the property's default, and the value of a property that no part has.
    /// </summary>
    public const string UseDefault = "-1";

    public RawImage image;
    public Texture emptyIcon;
    public RichLabel patternText;

    AssetThumbnail? _thumbnail;

    /// <summary>The chooser gets this very record; none before the first binding.</summary>
    public PatternChangePanelData? data { get; private set; }

    /// <summary>No pattern is chosen.</summary>
    public bool empty { get; private set; }

    protected override RectNode Picture => image.Rect;

    protected override TextGraphic Caption => patternText;

    /// <param name="controller">Wears the parts.</param>
    /// <param name="parts">One for each property id; those that are missing are left out.</param>
    /// <param name="propertyIds">What shows the pattern.</param>
    /// <param name="haveNoneSelection">The pattern may be taken off.</param>
    /// <param name="listName">None: the list that the properties name.</param>
    /// <param name="callback">Told of the present pattern at once, and of every one that is chosen.</param>
    public void SetData(
        CharacterAssetController? controller, CharacterAssetInfoBase?[]? parts, string[]? propertyIds,
        bool haveNoneSelection, string? listName = null, PatternChangeCallback? callback = null)
    {
        var bound = new List<BoundProperty>();
        if (!controller || parts == null || parts.Length != propertyIds?.Length) return;
        if (!BoundProperty.Find(parts, propertyIds, AssetConfigInfoType.type_texture_name, bound)) return;

        var value = UseDefault;
        foreach (var (part, info, _, _) in bound)
        {
            value = controller.GetAssetProperty(part, info.key) ?? "";
            if (value == UseDefault && !string.IsNullOrEmpty(info.value)) value = info.value;
            if (string.IsNullOrEmpty(info.rangeList))
                EngineLog.Warn("ConfigInfo has empty range list, please check, key = " + info.key, this);
        }

        empty = value == "";
        if (string.IsNullOrEmpty(listName))
            listName = bound.Select(one => one.Info.rangeList).FirstOrDefault(list => !string.IsNullOrEmpty(list));
        if (listName == null)
        {
            EngineLog.Warn("No preset list specified, please check", this);
            return;
        }

        SetData(new PatternChangePanelData
        {
            haveNoneSelection = haveNoneSelection, characterAssetController = controller, value = value,
            presetPatternList = listName, callback = callback,
            entries =
                [.. bound.Select(one => new AssetTexturePropertyEntry { assetInfo = one.Part, key = one.Info.key })],
        });
        callback?.Invoke(value);
    }

    public void SetData(PatternChangePanelData record)
    {
        data = record;
        RefreshTexture();
    }

    public void OnClick()
    {
        if (data != null) UIPanelManager.Instance.PushPanel(ScreenName.PatternChangePanel, data);
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(OnClick);

    protected override void OnEnabled() => RefreshTexture();

    protected override void OnDestroyed() => _thumbnail?.Release();

    void RefreshTexture()
    {
        if (!Running) return;
        _thumbnail ??= new AssetThumbnail(image);
        _thumbnail.Show(data?.value == UseDefault ? "" : data?.value, emptyIcon).Forget();
    }
}
