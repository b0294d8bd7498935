namespace Lumo.App.Panel;

/// <summary>An editor page whose cells are described by a text. Only links lead here.</summary>
public class PinchCustomizePanel : CellPanel
{
    const string UsualList = "faceCustomize";
    const float ToastSeconds = 2;

    // What the cells are copied from.
    public SliderChangeButton SliderButton;
    public AssetChangeButton AssetButton;
    public ColorChangeButton ColorButton;
    public PatternChangeButton PatternButton;
    public ToggleChangeButton ToggleButton;
    public TitleText TitleText;
    public SceneObject SpaceBox;

    public RectNode scrollContent;

    readonly List<Action> _bindings = [];

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var list = (data as PanelData)?.uiJsonList;
        var entries = Pinch.GetPanelList(string.IsNullOrEmpty(list) ? UsualList : list) ?? [];
        foreach (var entry in entries) Make(entry);
        scrollContent.Object.AllInChildren(Cells);
        if (entries.Count > 0) return;
        UIDialogManager.Instance.Toast(
            Locale.GetText(LocaleKey.PinchCustomizePanel_CreatPinchCell_Toast), ToastSeconds);
    }

    protected override void BindCells()
    {
        foreach (var bind in _bindings) bind();
    }

    /// <summary>An entry of another kind, or one that its table does not know, makes nothing.</summary>
    void Make(PinchPanelData entry)
    {
        switch (entry.CellType)
        {
            case PinchCellType.titleText when Pinch.GetTitleTextData(entry.typeId) is { } data:
                Copy(TitleText, scrollContent).SetData(Locale.GetText(data.name));
                break;
            case PinchCellType.spaceBox:
                Copy(SpaceBox, scrollContent);
                break;
            case PinchCellType.normalSlider when Pinch.GetNormalSliderData(entry.typeId) is { } data:
                var slider = Copy(SliderButton, scrollContent);
                slider.sliderText.Text = Locale.GetText(data.displayText);
                _bindings.Add(() => Pinch.SetNormalSlider(slider,
                    data.bodyType == "body" ? new SliderValueChangerBodyParam() : new SliderValueChangerHeadParam(),
                    data.index, OnClickCell));
                break;
            case PinchCellType.colorButton when Pinch.GetColorPanelData(entry.typeId) is { } data:
                var color = Copy(ColorButton, scrollContent);
                color.colorText.Text = Locale.GetText(data.displayText);

                // No list: each property names the one that suits it, which is not always that of the hair.
                _bindings.Add(() => Pinch.RefreshChangeColor(
                    null, color, data.assetTypeKeys, data.pids, data.isShowAlpha == 1));
                break;
            case PinchCellType.patternButton when Pinch.GetPatternButtonData(entry.typeId) is { } data:
                var pattern = Copy(PatternButton, scrollContent);
                pattern.patternText.Text = Locale.GetText(data.displayText);
                _bindings.Add(() => Pinch.RefreshLoadPattern(
                    pattern, data.pids, data.assetTypeKeys, null, null, data.isHaveEmpty == 1));
                break;
            case PinchCellType.toggleButton when Pinch.GetToggleButtonData(entry.typeId) is { } data:
                var toggle = Copy(ToggleButton, scrollContent);
                toggle.displayText.Text = Locale.GetText(data.displayText);
                var part = PinchDataManager.GetAssetTypeKey([data.assetTypeKeys])[0];
                _bindings.Add(() => Pinch.SetToggleData(part, toggle, data.pids.Split('#'), data.onValue));
                break;
            case PinchCellType.assetButton when Pinch.GetAssetPanelData(entry.typeId) is { } data:
                var asset = Copy(AssetButton, scrollContent);
                asset.displayText.Text = Locale.GetText(data.displayText);
                _bindings.Add(() => Pinch.RefreshLoadAsset(data.assetTypeKeys[0], asset, data.assetList,
                    data.isHaveNone == 1, data.isHaveDisplayName == 1));
                break;
        }
    }
}
