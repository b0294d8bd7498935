/*
 * Offers the camera options of a shoot in a popup, with a side button that slides in beside them
 * and opens the sight popup as a child.
 */
using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

public class ShotAssetPopupPanel : ChooserPopupPanel
{
    /// <summary>Leads to the angle of view.</summary>
    public Button sightButton;

    protected override ProduceOptionType Option => ProduceOptionType.camera;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(sightButton, UIObjectAnimationHelper.Right);
        sightButton.Clicked.Add(() => OpenChild(ScreenName.SightPopupPanel));
    }
}
