using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The presets of one region of the avatar, and the way to the region's own editor.</summary>
public abstract class RegionPresetPanel : PresetPanel
{
    bool? _loadedWithOtherGender;

    /// <summary>The editor of the region that it was opened for.</summary>
    protected string? Region { get; private set; }

    /// <summary>Opens that editor.</summary>
    protected abstract Button FineTune { get; }

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Region = (data as PanelData)?.panelName;
        FineTune.Object.Active = Region != null;
        FineTune.Clicked.Add(OpenRegion);
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();

        // The switch may have been turned in the region's editor.
        if (_loadedWithOtherGender != Pinch.isOpenNormalGenderToggle || scrollPanel.GetScrollerListCont() == 0)
            LoadPreset();
    }

    /// <summary>The server's list of this region's presets; none for a region without.</summary>
    protected abstract string? PresetListOf(string? region);

    protected override void OnOtherGenderSwitched() => LoadPreset();

    void LoadPreset()
    {
        _loadedWithOtherGender = Pinch.isOpenNormalGenderToggle;
        if (PresetListOf(Region) is { } list) scrollPanel.InitData(list);
    }

    void OpenRegion()
    {
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PINCH_CHANGE_COUNT, "onclick_customization_" + Region, () => "");
        UIPanelManager.Instance.PushPanel(Region!);
    }
}
