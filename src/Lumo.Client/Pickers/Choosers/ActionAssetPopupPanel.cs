using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

public class ActionAssetPopupPanel : ChooserPopupPanel
{
    public RectNode buttonGroup;
    public Button movementButton, combineButton;

    protected override ProduceOptionType Option => ProduceOptionType.actions;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(buttonGroup, UIObjectAnimationHelper.Right);
        movementButton.Clicked.Add(() => OpenChild(ScreenName.MovementPopupPanel));
        combineButton.Clicked.Add(() =>
        {
            Popups.isActionCombine = true;
            OpenChild(ScreenName.ActionCombinePopupPanel, EndCombining);
        });

        // A combination belongs to this device's user, and the others could not see it.
        combineButton.Object.Active = !ProduceStatusController.Instance.M_ProduceType.isMultiple;
    }

    public override void OnUnload() => EndCombining();

    static void EndCombining() => Popups.isActionCombine = false;
}
