/*
 * Turns the attributes for background, corners, gradient, border, shadow and pointer behaviour
 * into components on the element's object. Three calls belong to one element: Ground before the
 * widget adds its own graphic, Apply for the effects and settings, and Finish once the children
 * exist. Components are mostly fetched with Part, so attributes that concern the same one, such as
 * Alpha and Locked, share it instead of adding a second.
 */
namespace Lumo.Engine;

/// <summary>The attributes of look and touch that every rectangle takes.</summary>
internal static class Decoration
{
    /// <summary>Beyond any rectangle, so that it counts as half of the shorter side.</summary>
    const float Round = 100_000;

    /// <summary>
    /// Used when the last word is left out: Gradient="red blue" runs at 135 degrees and Line="red"
    /// is 2 wide.
    /// </summary>
    const float UsualGradientAngle = 135, UsualLineWidth = 2;

    /// <summary>Card, window, text and handle.</summary>
    static readonly (Color Color, float Blur, float Drop)[] Shadows =
    [
        (new Color(0.09f, 0.11f, 0.19f, 0.05f), 14, 6),
        (new Color(0.09f, 0.11f, 0.19f, 0.18f), 36, 16),
        (new Color(0, 0, 0, 0.85f), 5, 1),
        (new Color(0, 0, 0, 0.27f), 6, 3),
    ];

    public static bool HasGround(ElementReader e) => e.Has("Back") || e.Has("Gradient");

    /// <summary>Before the widget's own graphic, which is drawn above it.</summary>
    public static void Ground(ElementReader e)
    {
        if (HasGround(e)) e.Object.Add<Image>().Color = GroundColor(e);
    }

    /// <summary>
    /// A gradient beats "Back": with both present the image is white. "Back" is still read first,
    /// so it counts as understood and a bad colour is noted as a fault.
    /// </summary>
    public static Color GroundColor(ElementReader e) =>
        e.Color("Back") is { } back && !e.Has("Gradient") ? back : Color.White;

    public static void Apply(ElementReader e, bool rootCanvas)
    {
        if (e.Has("Radius")) e.With("Radius", text => e.Part<RoundedCorners>().Radii = Radii(text, e.Style));
        if (e.Has("Gradient")) e.With("Gradient", text => Gradient(e, ValueText.Words(text)));
        if (e.Has("Line")) e.With("Line", text => Line(e, ValueText.Words(text)));
        // Choice yields the position of the word, which indexes Shadows: "text" gives 2, the third
        // entry. Keep both in the same order.
        if (e.Choice("Shadow", "card", "window", "text", "handle") is { } kind)
        {
            var shadow = e.Part<SoftShadow>();
            (shadow.Color, shadow.Blur, shadow.Drop) = Shadows[kind];
        }

        if (e.Flag("Clip") == true) e.Part<RectMask>();
        if (e.Length("Alpha") is { } alpha) e.Part<UiGroup>().Alpha = alpha;
        if (e.Flag("Locked") is { } locked) e.Part<UiGroup>().Interactable = !locked;
        // Touch="true" looks for a graphic already on the object, so the ground and the widget's
        // graphic must be there by now, or a clear image is added to catch pointers.
        if (e.Flag("Touch") is { } touch) Touch(e, touch);
        if (e.Whole("Order") is { } order) Canvas(e, order, rootCanvas);
    }

    /// <summary>After the children are made.</summary>
    public static void Finish(ElementReader e)
    {
        // Runs after Apply, so the zero alpha set below overrides an "Alpha" attribute.
        if (e.Flag("Measure") != true) return;
        var graphics = new List<Graphic>();
        e.Object.AllInChildren(graphics, inactive: true);
        foreach (var graphic in graphics) graphic.MeasureOnly = true;
        e.Part<LayoutItem>().Ignore = true;
        // A text element stops here: its graphic is already marked as measure-only, and its group
        // is left alone.
        if (e.Own is TextGraphic) return;
        var group = e.Part<UiGroup>();
        (group.Alpha, group.BlocksPointers) = (0, false);
    }

    static void Touch(ElementReader e, bool catches)
    {
        if (!catches) e.Part<UiGroup>().BlocksPointers = false;
        else if (e.Object.Get<Graphic>() is var graphic && graphic != null) graphic.TakesPointers = true;
        else
        {
            var catcher = e.Object.Add<Image>();
            (catcher.Color, catcher.TakesPointers) = (Color.Clear, true);
        }
    }

    static void Canvas(ElementReader e, int order, bool root)
    {
        var canvas = e.Part<Canvas>();
        (canvas.Order, canvas.OwnOrder) = (order, !root);
        // A root canvas gets the standard scale unless a "Use." child names a class derived from
        // CanvasScale.
        if (root && !e.Element.Uses.Exists(IsOwnScale)) e.Part<CanvasScale>();
        e.Part<PointerGate>();
    }

    /// <summary>
    /// Exists is asked first because a tag need not name a class at all.
    /// </summary>
    static bool IsOwnScale(TemplateElement use) =>
        ClassNames.Exists(use.Tag) && ClassNames.Find(use.Tag)!.IsSubclassOf(typeof(CanvasScale));

    static Vector4 Radii(string text, StyleSheet style) =>
        text == "round" ? new Vector4(Round) : new Vector4(ValueText.Numbers(text, 4, style));

    static void Gradient(ElementReader e, string[] words)
    {
        if (words.Length is not (2 or 3)) throw new MarkupException("\"colour colour degrees\" is expected.");
        var gradient = e.Part<GradientEffect>();
        (gradient.From, gradient.To) = (e.Style.Color(words[0]), e.Style.Color(words[1]));
        gradient.Angle = words.Length > 2 ? ValueText.Number(words[2]) : UsualGradientAngle;
    }

    static void Line(ElementReader e, string[] words)
    {
        if (words.Length is not (1 or 2)) throw new MarkupException("\"colour width\" is expected.");
        var border = e.Part<Border>();
        border.Color = e.Style.Color(words[0]);
        border.Width = words.Length > 1 ? e.Style.Length(words[1]) : UsualLineWidth;
    }
}
