namespace Lumo.Engine;

/// <summary>
/// An object as a script names it: <c>name</c>, <c>outer/inner</c> at any depth, <c>name[2]</c> for the second one
/// shown, or <c>text "words"</c> for a label. It is looked for anew in every frame.
/// </summary>
sealed class ScriptTarget
{
    /// <summary>Where in its visible part an object is tried, the middle first.</summary>
    static readonly Vector2[] Probes =
        [new(0.5f, 0.5f), new(0.5f, 0.85f), new(0.5f, 0.15f), new(0.15f, 0.5f), new(0.85f, 0.5f)];

    readonly string _name;
    readonly bool _byText;
    RectF _lastBox;
    long _lastFrame = -1;

    ScriptTarget(string name, bool byText) => (_name, _byText) = (name, byText);

    /// <summary>Where a press reaches it, once <see cref="WhyNotReachable"/> has no objection.</summary>
    public Vector2 Place { get; private set; }

    public bool Shown => Matches().Any(IsShown);

    public static ScriptTarget Read(ScriptLine line)
    {
        var byText = line.Takes("text");
        return new ScriptTarget(line.Word(byText ? "the text" : "the object"), byText);
    }

    public override string ToString() => _byText ? $"the text \"{_name}\"" : $"\"{_name}\"";

    public string? WhyNotAtRest()
    {
        var found = Matches().FirstOrDefault(IsShown);
        return found != null ? WhyMoving(found) : WhyNotShown();
    }

    public string? WhyNotReachable()
    {
        string? obstacle = null;
        foreach (var candidate in Matches().Where(IsShown))
        {
            var reason = WhyCovered(candidate) ?? WhyLocked(candidate);
            if (reason == null) return WhyMoving(candidate);
            obstacle ??= reason;
        }

        return obstacle ?? WhyNotShown();
    }

    string WhyNotShown() => Matches().Any() ? $"{this} is out of sight" : $"{this} is not there, or switched off";

    string? WhyMoving(SceneObject o)
    {
        var box = o.Node is RectNode rect ? HitTest.ScreenBox(rect) : default;
        var seenEarlier = _lastFrame >= 0 && _lastFrame != Clock.Frame;
        var still = seenEarlier && Vector2.Distance(box.Center, _lastBox.Center) < 0.5f;
        (_lastBox, _lastFrame) = (box, Clock.Frame);
        return still ? null : $"{this} keeps moving";
    }

    string? WhyLocked(SceneObject o) =>
        o.InParents<Selectable>().OrNull()?.Usable == false ? $"{this} is disabled" : null;

    string? WhyCovered(SceneObject o)
    {
        if (o.Node is not RectNode rect) return $"{this} is no part of the interface";
        var box = VisibleBox(rect);
        SceneObject? cover = null;
        foreach (var probe in Probes)
        {
            Place = new Vector2(box.X, box.Y) + box.Size * probe;
            var hit = HitTest.At(Place, out _);
            if (hit == null) continue;

            // A caption is reached through the button around or behind it, but a button must be hit itself.
            var hitsAround = rect.IsWithin(hit.Node) || IsOn(rect, hit);
            var isPressable = Handlers.Has<IPointerClick>(o) || Handlers.Has<IPointerDown>(o);
            if (hit.Node.IsWithin(rect) || (hitsAround && !isPressable)) return null;
            if (cover == null && !hitsAround) cover = hit;
        }

        return cover == null ? $"{this} takes no presses" : $"{this} is covered by {cover.Path}";
    }

    /// <summary>Whether it is drawn on a button that lies in the same card.</summary>
    static bool IsOn(Node node, SceneObject button)
    {
        var card = button.Node.Parent;
        if (!button.Get<Selectable>() || card == null || node == card || !node.IsWithin(card)) return false;
        while (node.Parent != card) node = node.Parent!;
        return node.SiblingIndex > button.Node.SiblingIndex;
    }

    List<SceneObject> Matches()
    {
        var roots = Scenes.AllRoots.ToList();
        if (_byText) return [.. roots.SelectMany(Tree).Where(Reads).OrderByDescending(IsExact)];
        List<SceneObject>? found = null;
        foreach (var step in _name.Split('/'))
        {
            var (name, number) = Numbered(step);
            var among = found == null ? roots.SelectMany(Tree) : found.SelectMany(o => Tree(o).Skip(1)).Distinct();
            var named = among.Where(o => o.Name == name || o.Name == name + "(Clone)");
            found = [.. number > 0 ? named.Where(IsShown).Skip(number - 1).Take(1) : named];
        }

        return found!;
    }

    /// <summary>The number is 0 where none is written.</summary>
    static (string Name, int Number) Numbered(string step) =>
        step.Split('[', ']') is [var name, var digits, ""] && int.TryParse(digits, out var number)
            ? (name, number)
            : (step, 0);

    bool Reads(SceneObject o)
    {
        var label = o.Get<TextGraphic>();
        return label != null && label.Enabled && !label.MeasureOnly && label.Text.Contains(_name);
    }

    /// <summary>Such a label comes before a sentence that only holds the words.</summary>
    bool IsExact(SceneObject o) => o.Get<TextGraphic>()!.Text == _name;

    static IEnumerable<SceneObject> Tree(SceneObject o)
    {
        var nodes = new List<Node>();
        if (o.ActiveInScene) o.AllInChildren(nodes);
        return nodes.Select(node => node.Object);
    }

    static bool IsShown(SceneObject o)
    {
        if (o.Node is not RectNode rect) return true;
        for (Node? n = rect; n != null; n = n.Parent)
        {
            if (n.Get<UiGroup>() is var group && group != null && group.Enabled && group.Alpha <= 0) return false;
        }

        return VisibleBox(rect) is { Width: > 0, Height: > 0 };
    }

    static RectF VisibleBox(RectNode rect)
    {
        var box = Common(HitTest.ScreenBox(rect), new RectF(0, 0, Screen.Width, Screen.Height));
        for (var above = rect.Parent as RectNode; above != null; above = above.Parent as RectNode)
        {
            if (Handlers.Has<RectMask>(above.Object)) box = Common(box, HitTest.ScreenBox(above));
        }

        return box;
    }

    static RectF Common(RectF a, RectF b)
    {
        var (left, bottom) = (MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
        var (right, top) = (MathF.Min(a.X + a.Width, b.X + b.Width), MathF.Min(a.Y + a.Height, b.Y + b.Height));
        return new RectF(left, bottom, right - left, top - bottom);
    }
}
