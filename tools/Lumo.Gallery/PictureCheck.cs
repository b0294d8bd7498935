namespace Lumo.Gallery;

/// <summary>
/// What a careful eye would find in a laid-out template: cut and touching texts, small targets, things that leave the
/// screen.
/// </summary>
sealed class PictureCheck
{
    const float Slack = 2, SmallestTarget = 44;

    readonly List<string> _findings = [];
    readonly List<(TemplateElement Element, RectF Ink, Node Surface)> _texts = [];

    public static List<string> Findings(TemplateElement root)
    {
        var check = new PictureCheck();
        check.Visit(root, clipped: false, root.Object!.Node);
        return [.. check._findings.Distinct()];
    }

    /// <summary>What lies wholly beside the screen waits there to slide in, and is not looked at.</summary>
    /// <param name="surface">
    /// The nearest object with a ground: texts on different grounds may lie over each other.
    /// </param>
    void Visit(TemplateElement element, bool clipped, Node surface)
    {
        var o = element.Object;
        if (o == null || !o.Active || o.Node is not RectNode rect) return;
        if (element["Measure"] == "true" || element["Alpha"] == "0") return;
        var area = OnScreen(rect, rect.Area);
        if (area.X >= Screen.Width || area.X + area.Width <= 0) return;
        if (element["Back"] != null || element["Gradient"] != null) surface = rect;

        var label = o.Get<TextGraphic>();
        if (label != null && label.Enabled && label.Text != "") Text(element, label, surface);
        if (o.Get<Button>() != null || o.Get<Toggle>() != null)
        {
            // The engine widens small touch areas, but nobody aims at a speck.
            if (element["Touch"] != "false" && Math.Min(area.Width, area.Height) < SmallestTarget - Slack)
                Find(element, $"small target, {area.Width:0} x {area.Height:0}");
        }
        if (!clipped && (area.X < -Slack || area.X + area.Width > Screen.Width + Slack))
        {
            Find(element, "leaves the screen");
        }

        foreach (var child in element.Children) Visit(child, clipped || o.Get<RectMask>() != null, surface);
    }

    void Text(TemplateElement element, TextGraphic label, Node surface)
    {
        var area = label.Rect.Area;
        var size = label.Measure(label.Text, area.Width);
        var masked = label.Node.Parent != null && label.Node.Parent.Get<RectMask>() != null;
        if (!masked && size.Y > area.Height + Slack) Find(element, $"text too high: {label.Text}");
        if (!masked && size.X > area.Width + Slack) Find(element, $"text too wide: {label.Text}");

        // What people write may end in dots; the program's own words must not.
        if (element["Key"] != null && IsCut(label)) Find(element, $"text cut: {label.Text}");

        var share = new Vector2((int)label.Align % 3, 2 - (int)label.Align / 3) / 2;
        var corner = new Vector2(area.X, area.Y) + (area.Size - size) * share;
        // Letters leave about a fifth of their size free above and below.
        var margin = label.Size / 5;
        var ink = OnScreen(label.Rect, new RectF(corner.X, corner.Y + margin, size.X, size.Y - 2 * margin));
        var view = label.InParents<RectMask>();
        if (view != null && !Overlap(ink, OnScreen(view.Rect, view.Rect.Area))) return;
        foreach (var other in _texts.Where(other => other.Surface == surface && Overlap(other.Ink, ink)))
        {
            if (other.Element.Object!.InParents<RectMask>() == view)
            {
                Find(element, $"touches the text of {other.Element.Name}");
            }
        }
        _texts.Add((element, ink, surface));
    }

    static bool IsCut(TextGraphic label)
    {
        var most = label.MaxLines;
        label.MaxLines = 0;
        var lines = label.LineCount;
        label.MaxLines = most;
        return most > 0 && lines > most;
    }

    static bool Overlap(RectF a, RectF b) =>
        a.X + Slack < b.X + b.Width && b.X + Slack < a.X + a.Width && a.Y < b.Y + b.Height && b.Y < a.Y + a.Height;

    static RectF OnScreen(RectNode rect, RectF part)
    {
        var a = rect.PointToWorld(new Vector3(part.X, part.Y, 0));
        var b = rect.PointToWorld(new Vector3(part.X + part.Width, part.Y + part.Height, 0));
        return new RectF(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Abs(a.X - b.X), Math.Abs(a.Y - b.Y));
    }

    void Find(TemplateElement element, string what) =>
        _findings.Add($"{element.Source}: {element.Name}: {what.ReplaceLineEndings(" ")}");
}
