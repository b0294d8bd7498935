namespace Lumo.App.Panel;

public class BodyFirstCell : RegionCell
{
    protected override string Screen => ScreenName.BodySecondPanel;
}
