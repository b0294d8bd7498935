using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>The places, for a room: all players shoot there.</summary>
public class MatchBackgroundPopPanel : ProducePopSubPanel
{
    public UIScrollView background_List;

    protected override (UIScrollView, string) Kind => (background_List, CurrentCellData.background);
}
