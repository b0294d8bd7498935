namespace Lumo.Gallery;

/// <summary>
/// One template as the program would show it. None of the program's code runs here, so the samples stand in for it:
/// they fill lists, labels and pictures, and the two components that change looks at once are played by hand.
/// </summary>
sealed class SampleLayer(SampleData samples)
{
    const int LowScreen = 1920, LowStatusBar = 64, HighStatusBar = 84;

    /// <summary>The share of its ground that a picture leaves free on each side.</summary>
    const float PictureMargin = 0.08f;

    readonly Dictionary<TemplateElement, int> _rows = [];
    readonly HashSet<TemplateElement> _filled = [];
    readonly List<(TemplateElement Row, string Label)> _growing = [];

    /// <summary>None when there is no such template.</summary>
    public TemplateElement? Show(ScreenLayer layer, Node parent)
    {
        var root = samples.HasPicture(layer.Name)
            ? Element("Raw", ("At", "fill"), ("Sample", layer.Name))
            : samples.Template(layer.Name);
        if (root == null) return null;
        Fill(root, 0);
        foreach (var change in layer.Changes) Apply(change, root);
        Fill(root, 0);
        foreach (var element in root.Tree()) Prepare(element);

        var made = Templates.Preview(root, parent);
        made.Active = true;
        foreach (var element in root.Tree()) Finish(element);
        foreach (var (row, label) in _growing) Grow(row, label);
        return root;
    }

    /// <summary>Gives each element the number of its row, and each list its rows: "Cell 3, Other+label 2".</summary>
    void Fill(TemplateElement element, int row)
    {
        if (element["Sample"]?.Split(' ') is ["row", var shift])
        {
            row += int.Parse(shift);
            element["Sample"] = null;
        }
        _rows.TryAdd(element, row * element.Repeat.Count + element.Repeat.Index);
        foreach (var child in element.Children) Fill(child, _rows[element]);

        if (!HoldsRows(element.Tag)) return;
        if (element["Sample"] is not { } rows || rows == "none" || !_filled.Add(element)) return;
        var (holder, number) = (HolderOfRows(element), 0);
        foreach (var words in rows.Split(',', StringSplitOptions.TrimEntries).Select(entry => entry.Split(' ')))
        {
            var names = words[0].Split('+');
            var count = words.Length > 1 ? int.Parse(words[1]) : 1;
            for (var i = 0; i < count && samples.Template(names[0]) is { } cell; i++)
            {
                cell["At"] = null;
                holder.Children.Add(cell);
                Fill(cell, number++);
                if (names.Length > 1) _growing.Add((cell, names[1]));
            }
        }
    }

    static bool HoldsRows(string tag) =>
        tag is "Scroller" or "Scroll" or "ScrollController" or "Row" or "Column" or "Grid" or "Box";

    static TemplateElement HolderOfRows(TemplateElement list)
    {
        if (list.Tag == "Box")
        {
            (list.Tag, list["Gap"], list["Pad"], list["Align"]) = ("Row", "s", "l xs l 0", "left top");
        }
        if (list.Tag != "Scroller") return list;
        var scroll = Element("Scroll", ("At", "fill"), ("Dir", list["Dir"]), ("Gap", list["Gap"]));
        list.Children.Insert(0, scroll);
        return scroll;
    }

    static void Apply(LayerChange change, TemplateElement root)
    {
        var top = change.Below == null ? root : root.Tree().Find(element => element["Name"] == change.Below);
        var named = top?.Tree().Skip(1).Where(element => element["Name"] == change.Object) ?? [];
        List<TemplateElement> targets = change.Object == "" ? [root] : [.. named];
        if (change.Nth > 0) targets = [.. targets.Skip(change.Nth - 1).Take(1)];
        if (targets.Count == 0) EngineLog.Error($"{root.Name} has no object {change.Object} to change.");
        foreach (var target in targets) target[change.Attribute] = change.Value;
    }

    /// <summary>What must be said before the objects are made.</summary>
    void Prepare(TemplateElement element)
    {
        foreach (var control in element.Uses.Where(use => use.Tag == "ToggleControl").SelectMany(use => use.Children))
        {
            var state = element["On"] == "true" ? "on" : "off";
            foreach (var graphic in element.Tree().Where(below => below.Name == control["graphic"]))
            {
                var painted = graphic.Tag == "Box" || graphic["Back"] != null ? "Back" : "Color";
                if (control[state + "Color"] is { } color) graphic[painted] = color;
                if (control[state + "Font"] is { } weight) graphic["Font"] = $"{graphic["Font"] ?? "body"} {weight}";
            }
        }

        if (element.Tag == "Scroller" && _filled.Contains(element)) element.Children[0]["Pad"] = element["Pad"];
        if (element.Tag is "Label" or "Rich" or "Input" || _filled.Contains(element)) return;
        if (Sample(element) is not { } sample) return;
        var isIcon = element.Tag == "Image" && !samples.HasPicture(sample) && sample != "none";
        if (element.Tag == "Slider") (element["Value"], element["Sample"]) = (sample, null);
        else if (sample[0] == '#') (element["Gradient"], element["Sample"], element["Color"]) = (sample, "none", null);
        else if (sample.Split(' ') is [_, var ground]) (element["Back"], element["Mode"]) = (ground, "fit");
        else if (isIcon) (element["Src"], element["Sample"]) = (sample, null);
    }

    void Finish(TemplateElement element)
    {
        var (o, sample) = (element.Object, Sample(element));
        if (o == null) return;
        var statusBar = Screen.Height > LowScreen ? HighStatusBar : LowStatusBar;
        if (element.Uses.Exists(use => use.Tag == "FrontLayout")) o.Rect.OffsetMax -= new Vector2(0, statusBar);
        if (element.Uses.Exists(use => use.Tag == "loadingIgnoreFrontLayout"))
        {
            o.Rect.OffsetMax += new Vector2(0, statusBar);
        }

        if (o.Get<TextGraphic>() is var label && label != null)
        {
            label.Text = element["Key"] is { } key && sample == null ? samples.Text(key) : sample ?? label.Text;
        }
        else if (sample != null && o.Get<TextInput>() is var input && input != null) input.Text = sample;
        else if (sample is not (null or "none") && !_filled.Contains(element)) ShowPicture(o, sample.Split(' '));
    }

    /// <summary>A picture on a ground of its own keeps a margin.</summary>
    void ShowPicture(SceneObject o, string[] words)
    {
        var texture = samples.Picture(words[0]);
        if (texture == null)
        {
            EngineLog.Error($"There is no sample picture {words[0]}.");
        }
        else if (words.Length > 1)
        {
            var inner = new SceneObject("sample", o.Node);
            inner.Rect.AnchorMin = new Vector2(PictureMargin);
            inner.Rect.AnchorMax = new Vector2(1 - PictureMargin);
            inner.Node.SiblingIndex = 0;
            var picture = inner.Add<RawImage>();
            (picture.Texture, picture.Mode) = (texture, PictureMode.Fit);
        }
        else if (o.Get<RawImage>().OrNull() is { } raw)
        {
            raw.Texture = texture;
        }
        else
        {
            var whole = new RectF(0, 0, texture.Width, texture.Height);
            o.Get<Image>().OrNull()?.Sprite = Sprite.From(texture, whole, new Vector2(0.5f), default);
        }
    }

    /// <summary>A row is as much higher as its text, as the source of its list would compute.</summary>
    static void Grow(TemplateElement row, string labelName)
    {
        var label = row.Tree().Find(element => element.Name == labelName)?.Object.OrNull()?.Get<TextGraphic>();
        if (label == null || row.Object == null) return;
        Ui.Rebuild(row.Object.Rect);
        row.Object.Get<LayoutItem>().OrNull()?.Height += label.PreferredHeight;
    }

    string? Sample(TemplateElement element) =>
        element["Sample"] is { } sample ? samples.Value(sample, _rows.GetValueOrDefault(element)) : null;

    static TemplateElement Element(string tag, params ReadOnlySpan<(string Name, string? Value)> attributes)
    {
        var element = new TemplateElement(tag, new SourceLine("samples", 1));
        foreach (var (name, value) in attributes) element[name] = value;
        return element;
    }
}
