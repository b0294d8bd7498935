namespace Lumo.Engine.Tests.Drawing;

public class LayoutTests : CanvasTest
{
    [Fact]
    public void A_row_shares_what_is_left_equally_whatever_its_children_hold()
    {
        var row = Group<RowGroup>(1000, 100);
        (row.Padding, row.Spacing, row.Align) = (new Edges(10, 30, 0, 0), 20, Align.MiddleLeft);
        var icon = Item(row, 120, 40);
        RichLabel brief = Text("a", parent: row.Node), wordy = Text("a longer one", parent: row.Node);
        brief.Add<LayoutItem>().FlexWidth = wordy.Add<LayoutItem>().FlexWidth = 1;
        Item(row, 500, 500).Object.Active = false;
        Item(row, 500, 500).Ignore = true;
        Frames();

        Assert.Equal(new RectF(10, 30, 120, 40), OnScreen(icon));
        Assert.Equal(new RectF(150, 26, 400, 48), OnScreen(brief));
        Assert.Equal(new RectF(570, 26, 400, 48), OnScreen(wordy));
    }

    [Fact]
    public void In_a_crowded_row_the_long_label_gives_way()
    {
        var row = Group<RowGroup>(400, 100);
        var name = Text("A name that is far too long for this row", parent: row.Node);
        var age = Text("24", parent: row.Node);
        var badge = Item(row, 60, 60);
        Frames();

        Assert.Equal(age.PreferredWidth, age.Rect.Area.Width);
        Assert.Equal(new Vector2(340, 60), new Vector2(OnScreen(badge).X, OnScreen(badge).Width));
        Assert.True(name.LineCount > 1);
    }

    [Fact]
    public void A_deep_change_reaches_the_fitted_box_above_in_the_same_frame()
    {
        var column = FittedColumn();
        var row = Group<RowGroup>(0, 0, column.Node);
        var label = Text("one", parent: row.Node);
        var below = Item(column, 50, 50);
        (Action Change, float Height)[] steps =
        [
            (() => { }, 98), (() => label.Text = "one\ntwo", 146), (() => column.Spacing = -6, 140),
            (() => below.Height = 10, 100),
            (() => below.Object.Active = false, 96), (() => label.Size = 20, 48),
            (() => below.Object.Active = true, 52),
            (() => below.Enabled = false, 42), (() => EngineObject.Destroy(row.Object), 0)
        ];
        foreach (var (change, height) in steps)
        {
            change();
            Frames();
            Assert.Equal(height, column.Rect.Area.Height);
        }
    }

    [Fact]
    public void Rebuild_measures_inside_switched_off_rows_and_copies()
    {
        var column = FittedColumn();
        column.Padding = new Edges(0, 0, 5, 7);
        column.Object.Active = false;
        Ui.Rebuild(column.Rect);
        Assert.Equal(12, column.Rect.Area.Height);

        var label = Text("一二三四五六七八九十一二", parent: column.Node);
        Ui.Rebuild(label.Rect);
        Assert.Equal(new Vector2(400, 96), label.Rect.Area.Size);

        var copy = EngineObject.Copy(column, Root);
        copy.InChildren<RichLabel>()!.Text = "短";
        Ui.Rebuild(copy.Rect);
        Assert.Equal((60, 108), (copy.Rect.Area.Height, column.Rect.Area.Height));
    }

    [Fact]
    public void A_child_that_code_has_moved_stays_while_nothing_concerns_its_group()
    {
        var column = FittedColumn();
        var card = Item(column, 400, 100);
        var label = Text("before", parent: card.Node);
        Frames();
        card.Rect.AnchoredPosition = new Vector2(77, 77);
        label.Text = "after";
        Frames();
        Assert.Equal(new Vector2(77, 77), card.Rect.AnchoredPosition);
    }

    [Theory]
    [InlineData(0, 100, 110, 110)]
    [InlineData(2, 0, 0, 110)]
    [InlineData(4, 100, 0, 110)]
    public void A_grid_wraps_its_cells(int columns, float cellWidth, float fifthX, float secondRowDown)
    {
        var grid = Group<GridGroup>(330, 1000);
        (grid.Columns, grid.Cell, grid.Spacing) = (columns, new Vector2(cellWidth, 100), new Vector2(10));
        var cells = Enumerable.Range(0, 5).Select(_ => Item(grid, 1, 1)).ToList();
        Frames();
        Assert.Equal(fifthX, OnScreen(cells[4]).X);
        Assert.Equal(900 - secondRowDown, OnScreen(cells[columns > 0 ? columns : 3]).Y);
        Assert.Equal(cellWidth > 0 ? cellWidth : 160, OnScreen(cells[0]).Width);
    }

    [Theory]
    [InlineData(AspectMode.WidthRules, 100, 50)]
    [InlineData(AspectMode.HeightRules, 600, 300)]
    [InlineData(AspectMode.Inside, 400, 200)]
    [InlineData(AspectMode.Around, 800, 400)]
    public void An_aspect_follows_its_parent(AspectMode mode, float width, float height)
    {
        var parent = Box(0, 0, 10, 10);
        var fit = Box(0, 0, 100, 300, parent).Add<AspectFit>();
        (fit.Ratio, fit.Mode) = (2, mode);
        Frames();
        parent.SizeDelta = new Vector2(400);
        Frames();
        Assert.Equal(new Vector2(width, height), fit.Rect.Area.Size);
    }

    [Fact]
    public void What_the_notice_before_drawing_changes_is_laid_out_in_the_same_frame()
    {
        var column = FittedColumn();
        var item = Item(column, 10, 10);
        var seen = 0f;
        Ui.BeforeDraw += () => (seen, item.Height) = (column.Rect.Area.Height, 30);
        Frames();
        Assert.Equal((10, 30), (seen, column.Rect.Area.Height));
    }

    [Fact]
    public void A_canvas_is_matched_by_width_and_its_world_is_the_screen()
    {
        var scale = Root.Add<CanvasScale>();
        scale.Reference = new Vector2(540, 960);
        scale.Apply();
        var box = Box(100, 50, 10, 10);
        Assert.Equal(new Vector2(540, 1170), Root.Area.Size);
        Assert.Equal(new Vector3(200, 100, 0), box.Position);
        Assert.True(box.ScreenToLocal(new Vector2(210, 104), out var local));
        Assert.Equal(new Vector2(5, 2), local);
    }

    static RectF OnScreen(Component c)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        c.Rect.Corners(corners);
        return new RectF(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
    }

    T Group<T>(float width, float height, Node? parent = null) where T : LayoutGroup
    {
        var group = Box(0, 0, width, height, parent).Add<T>();
        (group.Widths, group.Heights) =
            (group is ColumnGroup ? ChildSize.Fill : ChildSize.Preferred, ChildSize.Preferred);
        return group;
    }

    ColumnGroup FittedColumn()
    {
        var column = Group<ColumnGroup>(400, 0);
        column.Add<SizeFit>().Vertical = Fit.Preferred;
        return column;
    }

    LayoutItem Item(LayoutGroup group, float width, float height)
    {
        var item = Box(0, 0, 0, 0, group.Node).Add<LayoutItem>();
        (item.Width, item.Height) = (width, height);
        return item;
    }
}
