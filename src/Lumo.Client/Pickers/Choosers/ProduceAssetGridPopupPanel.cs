using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>The same as a popup, with the buttons that lead on from its kind.</summary>
public class ProduceAssetGridPopupPanel : ProducePopSubPanel
{
    /// <summary>Of a template that is for one kind only.</summary>
    public string option = "";

    public RectNode? buttonGroup;
    public Button? movementButton, combineButton, sightButton;

    protected override (UIScrollView, string) Kind =>
        ShootOption.KindOf(option != "" ? option : _data.currentOption ?? "");

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        if (buttonGroup) Pieces.Add(buttonGroup, UIObjectAnimationHelper.Right);
        LeadsTo(movementButton, "MovementPopupPanel");
        LeadsTo(combineButton, "ActionCombinePopupPanel");
        LeadsTo(sightButton, "SightPopupPanel");

        // A combination belongs to this device's user, and the others could not see it.
        if (combineButton) combineButton.Object.Active = !ProduceStatusController.Instance.M_ProduceType.isMultiple;
    }

    void LeadsTo(Button? button, string popup)
    {
        if (button) button.Clicked.Add(() => OpenChild(popup));
    }
}
