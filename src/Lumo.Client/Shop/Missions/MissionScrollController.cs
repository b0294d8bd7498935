namespace Lumo.App.Mission;

/// <summary>Fills a list of missions. The picture above it moves and fades while it is scrolled.</summary>
public class MissionScrollController : ListController
{
    public MissionCell missionCellPrefab;

    public override ListCell? GetCellForData(object? data) =>
        data is MissionData[] or MissionData ? missionCellPrefab : null;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data) =>
        ((MissionCell)cell).SetData(data, List, Pictures);
}
