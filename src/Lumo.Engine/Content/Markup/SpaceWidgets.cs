namespace Lumo.Engine;

/// <summary>How the objects of the 3D world are made and placed.</summary>
internal static class SpaceWidgets
{
    /// <summary>A sign is laid out in the units of the interface; so many of them make a metre.</summary>
    const float UnitsPerMetre = 100;

    public static void Place(ElementReader e)
    {
        var node = e.Object.Node;
        if (e.Triple("Place") is { } place) node.LocalPosition = place;
        if (e.Triple("Turn") is { } turn) node.LocalAngles = turn;
        if (e.Triple("Scale") is { } scale) node.LocalScale *= scale;
        e.With("Solid", text => Shape(e, ValueText.Words(text), trigger: false));
        e.With("Trigger", text => Shape(e, ValueText.Words(text), trigger: true));
    }

    /// <summary>
    /// The object gets a copy of the model's tree as its child, on its own layer; with Unpack it takes the place of the
    /// model's root.
    /// </summary>
    public static void Model(ElementReader e)
    {
        var (shadows, unpack) = (e.Flag("Shadow"), e.Flag("Unpack") ?? false);
        var source = e.Asset<SceneObject>("Src");
        if (source == null) return;
        var model = EngineObject.Copy(source, e.Object.Node);
        model.Name = source.Name;
        if (e.Has("Layer"))
        {
            foreach (var node in Below<Node>(model)) node.Object.Layer = e.Object.Layer;
        }
        foreach (var renderer in Below<Renderer>(model)) renderer.CastShadows = shadows ?? renderer.CastShadows;
        if (!unpack) return;

        foreach (var renderer in Below<MeshRenderer>(model)) renderer.Model = e.Object.Node;
        while (model.Node.Count > 0) model.Node.Child(0).SetParent(e.Object.Node, keepWorld: false);
        EngineObject.DestroyNow(model);
    }

    public static void Light(ElementReader e)
    {
        var light = e.AddOwn<Light>();
        light.Intensity = e.Length("Power") ?? light.Intensity;
    }

    /// <summary>A picture or text on a canvas of its own in the world.</summary>
    public static void Sign(ElementReader e, Action<ElementReader> makeGraphic)
    {
        e.Object.Add<Canvas>().Mode = CanvasMode.World;
        makeGraphic(e);
        if (e.Element.Tag == "Text3D") ((TextGraphic)e.Own!).Align = e.Align(Align.MiddleCenter);
        Decoration.Apply(e, rootCanvas: false);
        if (e.Element["Touch"] == "true") e.Part<PointerGate>();
        e.Object.Rect.SizeDelta = new Vector2(e.Length("W") ?? UnitsPerMetre, e.Length("H") ?? UnitsPerMetre);
        e.Object.Node.LocalScale = new Vector3(1 / UnitsPerMetre);
    }

    /// <summary>
    /// "box x y z", "sphere radius", "capsule radius height", each optionally followed by its centre, or "mesh".
    /// </summary>
    static void Shape(ElementReader e, string[] words, bool trigger)
    {
        var numbers = Array.ConvertAll(words.Skip(1).ToArray(), ValueText.Number);

        // Each kind stands at the index that is the number of its measures.
        var measures = ValueText.Choice(words.FirstOrDefault(""), "mesh", "sphere", "capsule", "box");
        var hasCentre = measures > 0 && numbers.Length == measures + 3;
        if (numbers.Length != measures && !hasCentre) throw new MarkupException($"{measures} numbers are expected.");
        Vector3? centre = hasCentre ? new Vector3(numbers.AsSpan(measures)) : null;
        switch (words[0])
        {
            case "sphere":
                var sphere = e.Object.Add<SphereCollider>();
                (sphere.Radius, sphere.Center, sphere.Trigger) = (numbers[0], centre ?? default, trigger);
                break;
            case "capsule":
                var capsule = e.Object.Add<CapsuleCollider>();
                (capsule.Radius, capsule.Height, capsule.Trigger) = (numbers[0], numbers[1], trigger);
                capsule.Center = centre ?? new Vector3(0, numbers[1] / 2, 0);
                break;
            case "box":
                var box = e.Object.Add<BoxCollider>();
                (box.Size, box.Center, box.Trigger) = (new Vector3(numbers), centre ?? default, trigger);
                break;
            default:
                foreach (var renderer in Below<MeshRenderer>(e.Object))
                {
                    var mesh = renderer.Add<MeshCollider>();
                    (mesh.Mesh, mesh.Trigger) = (renderer.Mesh, trigger);
                }
                break;
        }
    }

    static List<T> Below<T>(SceneObject root) where T : class
    {
        var found = new List<T>();
        root.AllInChildren(found, inactive: true);
        return found;
    }
}
