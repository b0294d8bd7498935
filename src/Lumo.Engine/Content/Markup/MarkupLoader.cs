namespace Lumo.Engine;

/// <summary>
/// Makes of an XML file what its root element says: an asset of the engine, a record of the application, a template or
/// a scene.
/// </summary>
internal sealed class MarkupLoader(AssetFile file, Faults faults)
{
    const string SceneTag = "Scene";

    /// <summary><paramref name="made"/> gets the asset before its references are followed.</summary>
    public EngineObject? Asset(MarkupFile markup, Action<EngineObject> made)
    {
        if (EngineReader(markup) is { } reader) return reader.Read(markup.Root, file);
        if (Expand(markup) is not { } root) return null;
        if (RecordType(root) is { } type) return Record(type, root, made);
        return new TreeBuilder(file, faults).Build([root], made)[0];
    }

    /// <summary>
    /// The roots, still outside all scenes: the children of a root element "Scene", else the root element itself.
    /// </summary>
    public List<SceneObject>? Scene(MarkupFile markup) =>
        Expand(markup) is { } root ? new TreeBuilder(file, faults) { IsScene = true }.Build(Roots(root)) : null;

    public void Check(MarkupFile markup, Func<string, bool>? knowsKey)
    {
        if (EngineReader(markup) is { } reader) CheckAsset(reader, markup);
        else if (Expand(markup) is not { } root) return;
        else if (RecordType(root) is { } type) Record(type, root, _ => { });
        else
        {
            var scene = root.Tag == SceneTag || Folder == "scenes";
            var objects = new TreeBuilder(file, faults) { IsScene = scene }.Build(Roots(root));
            TemplateRules.Check(root, Folder, Assets.Folder.Style, knowsKey, faults);
            objects.ForEach(EngineObject.DestroyNow);
        }
    }

    public TemplateElement? Expand(MarkupFile markup)
    {
        var expander = new Expander(Assets.Folder, faults);
        var root = expander.Expand(markup);
        if (file.Bundle == null) Assets.NoteSources(file.Origin, expander.Sources);
        if (root != null) AddFolderDefaults(root);
        return root;
    }

    string Folder => Path.GetFileName(Path.GetDirectoryName(file.Origin)) ?? "";

    static List<TemplateElement> Roots(TemplateElement root) => root.Tag == SceneTag ? root.Children : [root];

    static XmlAssetReader? EngineReader(MarkupFile markup) =>
        Array.Find(AssetReaders.ByRoot, reader => reader.Root == markup.Root.Name.LocalName);

    static Type? RecordType(TemplateElement root)
    {
        try
        {
            return ClassNames.Find(root.Tag) is { } type && type.IsSubclassOf(typeof(DataAsset)) ? type : null;
        }
        catch (MarkupException)
        {
            // The name fits several classes; building it as a template reports that with its line.
            return null;
        }
    }

    void CheckAsset(XmlAssetReader reader, MarkupFile markup)
    {
        try
        {
            EngineObject.DestroyNow(reader.Read(markup.Root, file));
        }
        catch (Exception e)
        {
            faults.Add(markup.Where(markup.Root), e.Message);
        }
    }

    DataAsset Record(Type type, TemplateElement root, Action<EngineObject> made)
    {
        var record = (DataAsset)Activator.CreateInstance(type, nonPublic: true)!;
        made(record);
        new FieldWriter(file, Assets.Folder.Style, new ObjectNames([]), faults).Fill(record, root, null);
        return record;
    }

    void AddFolderDefaults(TemplateElement root)
    {
        var placed = root.Has("At") || root.Has("Anchors");
        if (!placed && Folder is ("UIPanels" or "UIPopupPanels" or "UIDialogs")) root["At"] ??= "fill";
        var isFlat = Widgets.Named(root.Tag)?.Flat != false;
        if (!placed && Folder == "UICells" && !root.Has("W") && isFlat) (root["W"], root.UsualWidth) = ("1080", true);
        if (Folder != "UIDialogs") return;
        root["Alpha"] ??= "1";
        root["Touch"] ??= "true";
    }
}
