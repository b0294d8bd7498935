namespace Lumo.Engine;

/// <summary>The elements that the engine knows, and how its groups, pictures and labels are made.</summary>
internal static class Widgets
{
    static readonly Widget OfClass = new("Box", null, null, AddClass);

    /// <summary>A derived class stands before its base.</summary>
    static readonly Widget[] All =
    [
        new("Box", null, true, _ => { }),
        new("Row", typeof(RowGroup), true, e => Arrange(e, e.AddOwn<RowGroup>(), Align.MiddleLeft)),
        new("Column", typeof(ColumnGroup), true, e => Arrange(e, e.AddOwn<ColumnGroup>(), Align.UpperLeft)),
        new("Grid", typeof(GridGroup), true, e => Arrange(e, e.AddOwn<GridGroup>(), Align.UpperLeft)),
        new("Image", typeof(Image), true, Image) { Grounded = false },
        new("Icon", null, true, Image) { Grounded = false },
        new("Video", typeof(VideoView), true, Video),
        new("Raw", typeof(RawImage), true, e => Raw(e, e.AddOwn<RawImage>())),
        new("Label", typeof(Label), true, e => Text(e, e.AddOwn<Label>())),
        new("Rich", typeof(RichLabel), true, e => Text(e, e.AddOwn<RichLabel>())),
        new("Button", typeof(Button), true, e => Controls.Pressable(e, e.AddOwn<Button>())),
        new("Toggle", typeof(Toggle), true, Controls.Toggle) { Finish = Controls.FinishToggle },
        new("Switch", typeof(FlipSwitch), true, Controls.Switch) { Finish = Controls.FinishSwitch },
        new("Slider", typeof(Slider), true, Controls.Slider) { Finish = Controls.FinishSlider },
        new("Input", typeof(TextInput), true, Controls.Input) { Finish = Controls.FinishInput },
        new("ColorPicker", typeof(ColorPicker), true, e => e.AddOwn<ColorPicker>()),
        new("Scroller", typeof(ListScroller), true, Controls.Scroller),
        new("Scroll", typeof(ScrollArea), true, Controls.Scroll),
        new("Canvas", typeof(Canvas), true, Canvas),
        new("Node", null, false, _ => { }),
        new("Model", null, false, SpaceWidgets.Model),
        new("Light", typeof(Light), false, SpaceWidgets.Light),
        new("Camera", typeof(Camera), false, e => e.AddOwn<Camera>()),
        new("Sprite3D", null, false, e => SpaceWidgets.Sign(e, Image)),
        new("Text3D", null, false, e => SpaceWidgets.Sign(e, sign => Text(sign, sign.AddOwn<RichLabel>()))),
    ];

    static readonly Dictionary<string, Widget> ByName = All.ToDictionary(widget => widget.Name);

    public static bool IsWidget(string tag) => ByName.ContainsKey(tag);

    public static Widget? Named(string tag) => ByName.GetValueOrDefault(tag);

    public static Widget For(Type type) => Array.Find(All, widget => type.IsAssignableTo(widget.Base)) ?? OfClass;

    /// <summary>
    /// For a class that does not exist: a plain object, unless its attributes show it to be a picture or a button.
    /// </summary>
    public static Widget StandIn(TemplateElement element) =>
        element.Has("Style") ? ByName["Button"]
        : element.Has("Mode") || element.Has("Sample") && element.Children.Count == 0 ? ByName["Raw"] : OfClass;

    public static ToggleGroup ToggleGroup(ElementReader e, bool mayAllBeOff)
    {
        var group = e.Part<ToggleGroup>();
        group.MayAllBeOff = mayAllBeOff;
        return group;
    }

    public static void Arrange(ElementReader e, LayoutGroup group, Align usual)
    {
        var gap = e.Pair("Gap") ?? default;
        (group.Padding, group.Align) = (e.Value("Pad", e.Style.Edges) ?? default, e.Align(usual));
        (group.Widths, group.Heights) =
            (group is ColumnGroup ? ChildSize.Fill : ChildSize.Preferred, ChildSize.Preferred);
        switch (group)
        {
            case RowGroup row:
                row.Spacing = gap.X;
                break;
            case ColumnGroup column:
                column.Spacing = gap.Y;
                break;
            case GridGroup grid:
                (grid.Spacing, grid.Cell, grid.Columns) = (gap, e.Pair("Cell") ?? default, e.Whole("Cols") ?? 0);
                break;
        }
    }

    static void AddClass(ElementReader e)
    {
        if (e.Class != null) e.AddOwn<Component>();
    }

    static void Canvas(ElementReader e)
    {
        e.AddOwn<Canvas>();
        e.Element["Order"] ??= "0";
    }

    static void Image(ElementReader e)
    {
        if (e.Has("Src")) Decoration.Ground(e);
        var image = e.AddOwn<Image>();
        var fill = e.Choice("Fill", "ring", "bar");
        var surface = !e.Has("Src") && Decoration.HasGround(e);
        image.Sprite = e.Asset<Sprite>("Src");
        image.NeedsSprite = !surface && fill == null;
        image.Mode = Mode(e) ?? (surface ? PictureMode.Stretch : PictureMode.Fit);
        var isIcon = image.Sprite != null && image.Sprite.Icon != null;
        var usual = fill != null ? e.Style.Usual("accent") : isIcon ? e.Style.Usual("text") : Color.White;
        var tint = e.Color("Color") ?? usual;
        image.Color = surface ? Decoration.GroundColor(e) : tint;
        if (fill == null) return;

        (image.Fill, image.FillOrigin) = fill == 0 ? (Fill.Radial, 2) : (Fill.Horizontal, 0);
        image.FillAmount = e.Length("Amount") ?? 1;
        if (fill == 0) image.RingWidth = e.Length("Width") ?? 8;
    }

    static void Video(ElementReader e)
    {
        var view = e.AddOwn<VideoView>();
        view.Player = e.Part<VideoPlayer>();
        Raw(e, view);
    }

    static void Raw(ElementReader e, RawImage raw)
    {
        if (e.Asset<Texture>("Src") is var texture && texture != null) raw.Texture = texture;
        (raw.Mode, raw.Color) = (Mode(e) ?? PictureMode.Cover, e.Color("Color") ?? Color.White);
    }

    static void Text(ElementReader e, TextGraphic label)
    {
        var (size, weight) = e.Value("Font", e.Style.Font) ?? (label.Size, "regular");
        label.Size = size;
        if (weight != "regular") e.With("Font", _ => label.Font = Weight(weight));
        (label.Color, label.Align) = (e.Color("Color") ?? Color.Black, e.Align(Align.MiddleLeft));
        label.Text = e.Text("Text") ?? "";
        label.MaxLines = e.Whole("Lines") ?? 0;
        label.Wrap = e.Flag("Wrap") ?? true;
        label.Even = e.Flag("Even") ?? label.Align.Shares().X == 0.5f;
        if (label.MaxLines > 0 && label.Wrap) label.Cut = TextCut.Ellipsis;
        if (e.Length("LineGap") is { } gap) label.LineSpacing = gap * 100 / size;
    }

    static Font Weight(string name) =>
        Font.ByName(name).OrNull() ?? throw new MarkupException("There is no such weight.");

    static PictureMode? Mode(ElementReader e) =>
        (PictureMode?)e.Choice("Mode", "stretch", "fit", "cover", "slice", "tile");
}
