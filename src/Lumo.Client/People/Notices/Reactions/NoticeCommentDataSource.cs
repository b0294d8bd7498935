namespace Lumo.App.Notice;

public class NoticeCommentDataSource() : NoticeDataSource(type: 3)
{
    protected override string? Watched => NoticeManager.Instance.watchCommentTime;
}
