/*
 * Checks a scrolling list that keeps cells just for the rows in view. The class is the list's own
 * source: it answers with the count and sizes in _sizes and hands out Row cells, while _binding
 * decides whether a row gets one and may resize it on the way. Tests change these two, let frames
 * pass, mostly through Show, and then look at position, live cells and screen boxes. The view is
 * 1000 high and rows start at 200, so five fill it exactly and six are cut by a position between
 * rows.
 */
namespace Lumo.Engine.Tests.Widgets;

public class ListScrollerTests : WidgetTest, IListSource
{
    readonly ListScroller _list;
    readonly Row _template = SceneObject.NewTemplate("Row", rect: true).Add<Row>();
    readonly List<float> _sizes = [.. Enumerable.Repeat(200f, 100)];
    Func<int, bool> _binding = _ => true;

    public ListScrollerTests()
    {
        _list = NewArea(1000, 0).Add<ListScroller>();
        _list.Source = this;
    }

    int IListSource.Count(ListScroller scroller) => _sizes.Count;

    float IListSource.Size(ListScroller scroller, int index) => _sizes[index];

    ListCell? IListSource.Cell(ListScroller scroller, int dataIndex, int cellIndex)
    {
        if (!_binding(dataIndex)) return null;
        var row = (Row)scroller.Take(_template);
        // Take has to return a cell that has been created but is not running yet. Otherwise -2 is
        // noted, which OnEnabled turns into EnabledUnbound.
        row.Bound = row.Created && !row.Running ? dataIndex : -2;
        return row;
    }

    [Theory]
    [InlineData(0, true, false, false, 0, 5, 5)]
    [InlineData(0, false, true, false, 1100, 0, 6)]
    [InlineData(0.5f, false, false, false, 9500, 0, 6)]
    [InlineData(7, true, false, false, 19000, 5, 5)]
    [InlineData(0, true, false, true, 1100, 0, 0)]
    public void Reloads(
        float fraction, bool refresh, bool keep, bool onlyRecycle, float position, int cellsAtOnce, int cellsLater)
    {
        Show(1100);
        // 100 rows of 200 less the view leave 19000 to scroll, so 0.5 leads to 9500 and 7 is held
        // to the end. With refresh the cells are there at once, without it after the next frame.
        // onlyRecycle takes the cells away and leaves the position alone.
        _list.Reload(fraction, refresh, keep, onlyRecycle);
        Assert.Equal((position, cellsAtOnce), (_list.Position, _list.LiveCells));
        Frames();
        Assert.Equal((position, cellsLater), (_list.Position, _list.LiveCells));
    }

    [Fact]
    public void Cells_are_bound_while_off_and_stand_in_order_inside_padding_and_spacing()
    {
        Show(1000);
        (_list.Padding, _list.Spacing) = (new Edges(10, 30, 50, 70), 20);
        Show(500);
        var rows = new List<Row>();
        _list.AllInChildren(rows);
        Assert.Equal([2, 3, 4, 5, 6], rows.Select(row => row.EnabledWith));
        Assert.DoesNotContain(rows, row => row.EnabledUnbound);
        // Row 2 starts at 50 + 2 * 220 = 490, 10 above the view's upper edge at 500, so its box
        // spans 810 to 1010. Its width is 1000 - 10 - 30.
        Assert.Equal(new RectF(10, 810, 960, 200), HitTest.ScreenBox(rows[0].Rect));
        Assert.Equal(50 + 100 * 220 - 20 + 70 - 1000, _list.ScrollSize);
    }

    [Fact]
    public void Appending_neither_moves_the_view_nor_breaks_a_fling()
    {
        Show(18000);
        _list.Speed = 900;
        _sizes.AddRange([200, 200, 200]);
        _list.Reload(keepPosition: true);
        Assert.Equal((18000, 900), (_list.Position, _list.Speed));

        _sizes.RemoveRange(10, 93);
        // During these frames the source already holds fewer rows than the list last read, which
        // must do no harm.
        Frames();
        _list.Reload(keepPosition: true);
        // Ten rows of 200 are left, so 2000 - 1000 is the furthest position.
        Assert.Equal(1000, _list.Position);
    }

    [Fact]
    public void A_cell_may_resize_itself_while_bound_or_later()
    {
        _binding = index => Resize(index, 100);
        Show(0);
        // At 100 each, ten rows fill the view, and the upper edge of the last is 100 above the
        // bottom.
        Assert.Equal((10, 0), (_list.LiveCells, Top(9) - 100));

        _binding = _ => true;
        Resize(0, 500);
        Frames();
        Assert.Equal((6, 500), (_list.LiveCells, Top(1)));
    }

    [Fact]
    public void What_is_seen_stays_put_when_rows_above_change()
    {
        Show(4000);
        Resize(3, 700);
        Frames();
        Assert.Equal(1000, Top(20));

        _binding = index => Resize(index, 333);
        Drag(500, 900, 0, -500);
        // Row 20 follows the finger by exactly 500, although the rows that come in above it change
        // from 200 to 333 while being bound.
        Assert.Equal(500, Top(20), 0.01);
    }

    [Fact]
    public void An_entry_without_cell_leaves_no_gap()
    {
        _list.Spacing = 10;
        _binding = index => index == 2 ? throw new InvalidOperationException("bad entry") : index != 1;
        Show(0);
        // Rows 1 and 2 take neither height nor spacing: 1000 - 200 - 10 = 790.
        Assert.Equal(790, Top(3));
        ExpectLogged("bad entry");
    }

    [Fact]
    public void A_cell_that_destroys_itself_when_shown_is_left_out()
    {
        // Set on the template, so the cells taken from it carry it too.
        _template.DiesWith = 1;
        Show(0);
        Assert.Equal((5, 800), (_list.LiveCells, Top(2)));
    }

    [Fact]
    public void A_short_list_tells_of_its_first_layout_and_reads_zero_while_pulled()
    {
        _sizes.RemoveRange(2, 98);
        _list.Scrolled += position => Heard.Add($"{position}");
        Frames(3);
        AssertHeard("0");
        Drag(500, 900, 0, -400);
        Assert.Equal((0, 0, 2), (_list.Position, _list.ScrollSize, _list.LiveCells));
        // The row has visibly moved down with the finger, while Position still reads 0.
        Assert.True(Top(0) < 900);
    }

    [Theory]
    [InlineData(10, 0, 0, 2000)]
    [InlineData(10, 0.5f, 0.3f, 1600)]
    [InlineData(999, 0, 0.3f, 19000)]
    [InlineData(-4, 0, 0.3f, 0)]
    public void A_jump_ends_exactly_once(int index, float share, float seconds, float expected)
    {
        _list.JumpTo(50, seconds: 1, done: () => Heard.Add("cut short"));
        // The second jump replaces the first, whose callback has to run at that point. With both
        // shares at 0.5, the middle of row 10 comes to the middle of the view: 2000 + 100 - 500 =
        // 1600. Indexes out of range end at the nearest limit.
        _list.JumpTo(index, share, share, seconds: seconds, done: () => Heard.Add("done"));
        Advance(1.5);
        AssertHeard("cut short, done");
        Assert.Equal(expected, _list.Position, 0.01);
    }

    [Fact]
    public void A_jump_from_beyond_the_end_rests_where_it_leads()
    {
        Show(19000);
        Drag(500, 100, 0, 600);
        Release();
        _list.JumpTo(99, seconds: 0.3f);
        Advance(1.5);
        // Row 99 starts at 19800, beyond the furthest position, so the jump rests at 19000.
        Assert.Equal(19000, _list.Position, 0.01);
    }

    [Fact]
    public void Ten_thousand_rows_scroll_with_a_few_cells_and_no_allocation()
    {
        _sizes.AddRange(Enumerable.Repeat(200f, 9900));
        Show(1_500_000);
        Assert.Equal(0, AllocatedOver(100, () => _list.Speed = 4000));
        Assert.InRange(_list.Position, 1_520_000, 1_530_000);
        Assert.InRange(_list.Area.Content.Count, 6, 7);
    }

    /// <summary>
    /// Frames pass before the position is set, so the list has its layout, and again after it, so
    /// the cells are there on return.
    /// </summary>
    void Show(float position)
    {
        Frames();
        _list.Position = position;
        Frames();
    }

    /// <summary>
    /// The new size is stored before the list is told to read it. The result is true so that the
    /// method can serve as _binding and still let the cell be made.
    /// </summary>
    bool Resize(int index, float size)
    {
        _sizes[index] = size;
        _list.ReadSize(index);
        return true;
    }

    /// <summary>
    /// Height of the row's upper edge above the bottom of the screen. The row must have a live
    /// cell, as the lookup is not checked for null.
    /// </summary>
    float Top(int index) => HitTest.ScreenBox(_list.CellAt(index)!.Rect) is var box ? box.Y + box.Height : 0;

    sealed class Row : ListCell
    {
        public int Bound = -1, EnabledWith;
        public int? DiesWith;
        public bool Created, EnabledUnbound;

        protected override void OnCreated() => Created = true;

        /// <summary>
        /// EnabledUnbound stays set once it is true, so one early enabling is seen even if the cell
        /// is used again properly.
        /// </summary>
        protected override void OnEnabled()
        {
            (EnabledWith, EnabledUnbound) = (Bound, EnabledUnbound || Bound < 0);
            if (Bound == DiesWith) DestroyNow(Object);
        }
    }
}
