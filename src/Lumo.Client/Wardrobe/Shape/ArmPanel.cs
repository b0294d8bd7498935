namespace Lumo.App.Panel;

public class ArmPanel() : BodyRegionPanel(37, 38, 39, 40, 41, 42, 43, 57)
{
    protected override bool UnmarksWithoutSlider => true;
}
