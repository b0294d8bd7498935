/*
 * Loads the official notices and works out the height of each row in advance, since it depends on
 * how much text there is. RowOf measures the text and HeightOf hands on the result.
 */
using Lumo.App.Data;
using Lumo.App.Notice;

namespace Lumo.App;

public class NoticeOfficialDataSource : CursorListDataSource<OfficialData, OfficialFeedData>
{
    const int PageSize = 10;

    /// <summary>As wide as the text under a picture, and as a notice without one.</summary>
    public Label setSizeText, setSizeText2;

    /// <summary>The cells without those texts.</summary>
    public RectNode officialBaseCell, officialTextBaseCell;

    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetOfficialList(lastId, PageSize);

    protected override OfficialFeedData RowOf(OfficialData notice)
    {
        // A text notice grows with its title, one with a picture with its subtitle.
        var (cell, label, text) = notice.type == OfficialData.Text
            ? (officialTextBaseCell, setSizeText2, notice.title)
            : (officialBaseCell, setSizeText, notice.subtitle);
        // A cell of 80 and a text of 40.3 make 120.3, which is rounded up to 121 so that the text
        // fits.
        var height = cell.Area.Height + label.Measure(text ?? "", label.Rect.Area.Width).Y;
        return new(notice, NoticeTime.Short(notice.publishTime), (int)MathF.Ceiling(height));
    }

    protected override int HeightOf(OfficialFeedData row) => row.cellSize;

    protected override long CursorOf(OfficialFeedData row) => row.officialData.id;
}
