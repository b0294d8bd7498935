using Lumo.App.Data;

namespace Lumo.App.Notice;

/// <summary>Pages through what others did.</summary>
/// <param name="type">That of <see cref="NoticeData.type"/>.</param>
public abstract class NoticeDataSource(int type) : CursorListDataSource<NoticeData, NoticeCellData>
{
    /// <summary>How much of a row's height is its one line of text.</summary>
    const int LineHeight = 36;

    /// <summary>As wide as the text in the cells.</summary>
    public RichLabel sizeText;

    /// <summary>Up to when the user has looked at this list.</summary>
    protected abstract string? Watched { get; }

    /// <summary>What a notice is about turns out to be gone.</summary>
    public void Lose(NoticeCellData row)
    {
        var list = Get<UIScrollView>()!;
        var index = list.dataList.FindIndex(entry => entry.data == row);
        row.post.deleted = 1;
        if (index < 0 || RowOf(row.post) is not { } gone) return;
        gone.isNew = false;
        list.dataList[index] = new(gone, HeightOf(gone));
        list.RefreshInPlace();
    }

    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetNoticeMessage(lastId, type);

    protected override NoticeCellData? RowOf(NoticeData notice)
    {
        if (notice.id < 0 || UserDataManager.Instance.UpdateData(notice.trigger) is not { } trigger) return null;
        var text = TextOf(notice);
        var more = notice.deleted == 1 ? 0 : sizeText.Measure(text, sizeText.Rect.Area.Width).Y - LineHeight;
        return new()
        {
            post = notice,
            trigger = trigger,
            text = text,
            date = NoticeTime.Day(notice.createTime),
            isNew = NoticeManager.IsNew(notice.createTime, Watched),
            cellHeight = (int)MathF.Ceiling(baseCell.Area.Height + more),
        };
    }

    protected override int HeightOf(NoticeCellData row) => row.cellHeight;

    protected override long CursorOf(NoticeCellData row) => row.post.id;

    protected virtual string TextOf(NoticeData notice) => notice.content ?? "";
}
