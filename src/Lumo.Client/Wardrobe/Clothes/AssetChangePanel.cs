namespace Lumo.App.Panel;

/// <summary>Exchanges one part of the avatar for another of its kind.</summary>
public class AssetChangePanel : EditorPanel
{
    protected List<AssetChangeSidePanel> Sides { get; } = [];

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        AllInChildren(Sides);
        foreach (var (side, choice) in Sides.Zip(ChoicesIn(data))) side.Init(choice);
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        foreach (var side in Sides) side.stringPropertyScrollController.RefreshIfOutdated();
    }

    /// <summary>One for each side; none for foreign data.</summary>
    protected virtual AssetChangePanelData[] ChoicesIn(object? data) => data is AssetChangePanelData one ? [one] : [];

    protected override void OnOtherGenderSwitched()
    {
        foreach (var side in Sides) side.stringPropertyScrollController.Refresh();
    }
}
