/*
 * Hands the choices in the load data to the side panels found among the children, and picks the
 * camera view by the first side's list name. OnLoad must gather the sides before either works; a
 * subclass can override ChoicesIn to supply more than one choice.
 */
using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>Exchanges one part of the avatar for another of its kind.</summary>
public class AssetChangePanel : EditorPanel
{
    static readonly string[] OnHead = ["_hair", "_hat", "_earrings", "_necklace"];
    static readonly string[] OnFeet = ["_socks", "_shoes"];

    protected List<AssetChangeSidePanel> Sides { get; } = [];

    /// <summary>
    /// The fragments may stand anywhere in the name: assetlist_accessory_hairaccessory contains
    /// _hair and gives Face. Without sides there is no view.
    /// </summary>
    protected override CameraStatus? View =>
        Sides is not [{ ListName: var list }, ..] ? null
        : Array.Exists(OnHead, list.Contains) ? CameraStatus.Face
        : Array.Exists(OnFeet, list.Contains) ? CameraStatus.Feet
        : CameraStatus.Body;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        AllInChildren(Sides);
        // Zip stops at the shorter list, so foreign data initializes no side.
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
