/*
 * Supplies comment notices, judged new against the time comments were last watched; a deleted one
 * shows fixed text.
 */
namespace Lumo.App.Notice;

public class NoticeCommentDataSource() : NoticeDataSource(type: 3)
{
    protected override string? Watched => NoticeManager.Instance.watchCommentTime;

    protected override string TextOf(NoticeData notice) => notice.deleted == 1
        ? Locale.GetText(LocaleKey.NoticeCommentCell_SetData_deleteText_text)
        : base.TextOf(notice);
}
