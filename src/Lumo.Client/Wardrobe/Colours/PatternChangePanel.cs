using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>Chooses the pattern of something on the avatar, or none.</summary>
public partial class PatternChangePanel : EditorPanel
{
    /// <summary>The list of patterns for arms and legs.</summary>
    public const string OfSkin = "patternlist_cn_ColorMask";

    public StringPropertyScrollController scrollPanel;

    PatternChangePanelData? _choice;
    string _shown = "";

    protected override CameraStatus? View => _choice?.presetPatternList == OfSkin ? CameraStatus.Body : null;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _choice = data as PatternChangePanelData;
        if (_choice == null) return;
        _shown = _choice.value;
        scrollPanel.Chosen = pattern => Choose(pattern.assetName ?? "").Forget();
        scrollPanel.SetSelected(_shown);
        scrollPanel.SetData(_choice.presetPatternList, _choice.haveNoneSelection, isHaveDisplayName: false);
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        if (_choice != null) scrollPanel.RefreshIfOutdated();
    }

    protected override void OnOtherGenderSwitched() => scrollPanel.Refresh();

    async Task Choose(string name)
    {
        scrollPanel.SetSelected(name);
        if (await Dialogs.WhileLoading(Apply(_choice!, name), new() { assets = [name] })) _shown = name;
        scrollPanel.SetSelected(_shown);
    }

    /// <summary>
    /// Ends at the first part that refuses. The parts before it keep the new pattern, but the cell hears only of one
    /// that all of them show.
    /// </summary>
    static async Task<bool> Apply(PatternChangePanelData data, string name)
    {
        var avatar = data.characterAssetController;
        foreach (var entry in data.entries)
        {
            if (!await avatar.ChangeAssetProperty(entry.assetInfo, entry.key, name)) return false;
            avatar.configChanged = true;
        }

        data.callback?.Invoke(name);
        return true;
    }
}
