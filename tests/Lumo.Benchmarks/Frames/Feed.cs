/*
 * Builds a scrolling feed from the engine's own nodes, layout groups and labels, and serves as the
 * data source of its ListScroller. The constructor sets up canvas, mask and scroll area, then
 * hands itself to the scroller, which asks for Count, Size and Cell. Cells are copies of one
 * template from MakeCell, and Cell finds their parts by the names and the order given there. The
 * small helpers at the end set anchors, sizes and alignment in one way for all parts.
 */
namespace Lumo.Benchmarks.Frames;

/// <summary>
/// The feed as the application would make it: a recycling list of cells with groups, labels and pictures.
/// </summary>
sealed class Feed : IListSource
{
    readonly Post[] _posts;
    readonly ListCell _template = MakeCell();
    readonly ListScroller _scroller;

    public Feed(Post[] posts)
    {
        _posts = posts;
        var canvas = new SceneObject("Canvas", rect: true).Add<Canvas>();
        Root = Placed("Feed", canvas.Node, 0, 0, Screen.Width, Screen.Height);
        Root.Add<Image>();
        Root.Add<RectMask>();
        var content = Placed("content", Root, 0, 0, Screen.Width, 0);
        // Arranged has set both directions to the preferred size; the column's width is changed
        // here so that cells fill it.
        Arranged<ColumnGroup>(content).Widths = ChildSize.Fill;
        var area = Root.Add<ScrollArea>();
        (area.Content, area.Viewport, area.Horizontal) = (content, Root, false);
        _scroller = Root.Add<ListScroller>();
        // Has to be set before Reload, which needs a source to fill the list from.
        _scroller.Source = this;
        _scroller.Reload();
    }

    public RectNode Root { get; }

    public float Position
    {
        set => _scroller.Position = value;
    }

    public int Count(ListScroller scroller) => _posts.Length;

    public float Size(ListScroller scroller, int index) => Post.Height;

    public ListCell Cell(ListScroller scroller, int dataIndex, int cellIndex)
    {
        // A cell taken from the scroller may have shown another post before, so whatever differs
        // between posts has to be set again below.
        var (cell, post) = (scroller.Take(_template), _posts[dataIndex]);
        cell.Node.Find("head/portrait")!.Get<RawImage>()!.Texture = post.Portrait;
        cell.Node.Find("head/name")!.Get<Label>()!.Text = post.Name;
        cell.Node.Find("text")!.Get<Label>()!.Text = string.Join('\n', post.Lines);
        cell.Node.Find("picture")!.Get<RawImage>()!.Texture = post.Picture;
        // Icons and counts alternate below the bar, so the counts are children 1, 3 and 5.
        // MakeCell has to keep adding them in that order.
        for (var i = 0; i < Post.Icons.Length; i++)
            cell.Node.Find("bar")!.Child(i * 2 + 1).Get<Label>()!.Text = post.Likes;
        return cell;
    }

    static ListCell MakeCell()
    {
        const float Width = Screen.Width - 2 * Post.Margin;
        var cell = SceneObject.NewTemplate("Cell", rect: true).Add<ListCell>();
        var head = Placed("head", cell.Node, Post.Margin, 24, Width, Post.PortraitSide);
        Arranged<RowGroup>(head).Spacing = 24;
        Rounded<RawImage>(Item("portrait", head, Post.PortraitSide, Post.PortraitSide), 48);
        var name = Item("name", head, -1, -1);
        // The name takes the width that is left, which pushes the follow button to the right edge.
        name.Get<LayoutItem>()!.FlexWidth = 1;
        Labelled(name).Font = Font.ByName("bold");
        var follow = Item("follow", head, 160, 72);
        Rounded<Image>(follow, 36).Color = Post.Soft;
        var caption = Labelled(Placed("caption", follow, 0, 0, 160, 72));
        (caption.Text, caption.Color, caption.Align) = ("Follow", Post.Accent, Align.MiddleCenter);

        Labelled(Placed("text", cell.Node, Post.Margin, Post.TextTop, Width, 86));
        Rounded<RawImage>(Placed("picture", cell.Node, Post.Margin, Post.PictureTop, Width, Post.PictureHeight), 24);
        var bar = Placed("bar", cell.Node, Post.Margin, Post.BarTop, Width, 56);
        // One icon with its count takes 56 + 16 + 152 + 16 = 240, the step that FeedByHand uses
        // for its columns.
        Arranged<RowGroup>(bar).Spacing = 16;
        foreach (var shapes in Post.Icons)
        {
            var icon = Item("icon", bar, 56, 56).Add<Image>();
            (icon.Sprite, icon.Color) = (Sprite.FromIcon("icon", shapes), Post.Ink);
            Labelled(Item("count", bar, 152, -1));
        }

        return cell;
    }

    static RectNode Placed(string name, Node parent, float left, float top, float width, float height)
    {
        var rect = new SceneObject(name, parent).Rect;
        // Anchors and pivot lie in the upper left corner, where y points up. Distances from the
        // top therefore turn negative: a top of 140 becomes y = -140.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(left, -top), new Vector2(width, height));
        return rect;
    }

    static RectNode Item(string name, Node parent, float width, float height)
    {
        var item = new SceneObject(name, parent).Add<LayoutItem>();
        (item.Width, item.Height) = (width, height);
        return item.Rect;
    }

    static T Arranged<T>(RectNode rect) where T : LayoutGroup
    {
        var group = rect.Add<T>();
        group.Widths = group.Heights = ChildSize.Preferred;
        // Rows centre their items vertically, so the 72 high button stands 12 below the top of the
        // 96 high head.
        group.Align = group is RowGroup ? Align.MiddleLeft : Align.UpperLeft;
        return group;
    }

    static T Rounded<T>(RectNode rect, float radius) where T : Graphic
    {
        rect.Add<RoundedCorners>().Radius = radius;
        return rect.Add<T>();
    }

    static Label Labelled(RectNode rect)
    {
        var label = rect.Add<Label>();
        label.Color = Post.Ink;
        return label;
    }
}
