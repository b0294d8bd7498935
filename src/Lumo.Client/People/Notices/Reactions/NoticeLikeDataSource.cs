namespace Lumo.App.Notice;

public class NoticeLikeDataSource() : NoticeDataSource(type: 2)
{
    const int Post = 1;

    protected override string? Watched => NoticeManager.Instance.watchStarTime;

    /// <summary>A liked comment stands behind a colon, and gets lines of its own.</summary>
    protected override string TextOf(NoticeData notice)
    {
        if (notice.deleted == 1) return Locale.GetText("NoticeLikeCell/Template/gone");
        var text = base.TextOf(notice);
        var quote = notice.sourceType == Post ? 0 : text.AsSpan().IndexOfAny('：', ':') + 1;
        return quote == 0 ? text : $"{text[..quote]}\n<color=#ACACACFF>{text[quote..].TrimStart()}</color>";
    }
}
