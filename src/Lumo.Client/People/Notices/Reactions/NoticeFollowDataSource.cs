namespace Lumo.App.Notice;

public class NoticeFollowDataSource() : NoticeDataSource(type: 1)
{
    protected override string? Watched => NoticeManager.Instance.watchFollowTime;

    /// <summary>The text has one line, and the buttons need the rest.</summary>
    protected override int HeightOf(NoticeCellData row) => (int)baseCell.Area.Height;
}
