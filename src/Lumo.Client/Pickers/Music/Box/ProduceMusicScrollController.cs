namespace Lumo.App.CreatePanel;

/// <summary>The list of one category of music.</summary>
public class ProduceMusicScrollController : CellListController<ProduceAssetModel, ProduceMusicView>
{
    public ProduceMusicView cellview;

    /// <summary>Of a shoot with others, where a tap takes a piece at once.</summary>
    public ProduceMusicView celluseview;

    ProduceMusicBox Box => field ? field : field = InParents<ProduceMusicBox>()!;

    protected override ProduceMusicView Template => Box.forMulti ? celluseview : cellview;

    protected override void Fill(ProduceMusicView cell, UIScrollViewData entry) =>
        cell.musicCell.Init((ProduceAssetModel)entry.data!, Box);
}
