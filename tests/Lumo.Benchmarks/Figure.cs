/*
 * Builds animated figures from model files and gives them clothes, colours and face patterns that
 * follow from a number, so the same number gives the same figure. The constructor copies a body,
 * indexes its nodes by name in _bones, then attaches head, hair and garments, and colours the
 * materials once everything is worn. Move can then be called for each frame with a new time.
 * Wardrobe looks files up by name and keeps what it has read, so several figures can share one.
 */
namespace Lumo.Benchmarks;

/// <summary>A dressed figure put together straight from model files, without the application: drawing alone is what is timed.</summary>
sealed class Figure
{
    /// <summary>
    /// The outfit is number % 4 and the sex number % 2, so the first and third rows are only asked
    /// for with the prefix cf_ and the others with cm_. An odd number of rows would need the
    /// garments in both.
    /// </summary>
    static readonly string[][] Outfits =
    [
        ["cn_hair_front_swept", "cn_hair_back_ponytail", "cn_hair_side_locks", "top_hoodie_cloud", "bottom_skirt", "socks_crew", "shoes_sneakers"],
        ["cn_hair_front_swept", "cn_hair_back_crop", "top_tee_whale", "bottom_jeans", "shoes_sneakers"],
        ["cn_hair_front_curtain", "cn_hair_back_bob", "dress_dungarees", "shoes_boots"],
        ["cn_hair_front_curtain", "cn_hair_back_curls", "top_shirt", "coat_bomber", "bottom_joggers", "shoes_boots"],
    ];

    static readonly Color[] HairColors = [new(0.88f, 0.68f, 0.42f), new(0.50f, 0.32f, 0.23f), new(0.86f, 0.52f, 0.50f), new(0.20f, 0.17f, 0.22f)];
    static readonly Color[] SkinColors = [new(1, 0.88f, 0.81f), new(0.96f, 0.80f, 0.68f), new(0.99f, 0.86f, 0.78f), new(0.60f, 0.41f, 0.29f)];

    static readonly Color[] ClothColors = [new(0.66f, 0.80f, 0.91f), new(0.25f, 0.33f, 0.58f), new(0.98f, 0.78f, 0.40f),
        new(0.91f, 0.47f, 0.37f), new(0.35f, 0.62f, 0.56f)];

    /// <summary>
    /// Surfaces are matched as part of a material's name, and later entries overwrite earlier ones.
    /// A name with LowEyeLine also contains EyeLine, so eyeline_down has to come after eyeline to
    /// win.
    /// </summary>
    static readonly (string Surface, string Property, string List)[] Patterns =
    [
        ("Face", "_CheekTex", "cheek"), ("Face", "_LipLineTex", "lipline"), ("Brow", "_MainTex", "eyebrow"), ("NoseLine", "_MainTex", "noseline"),
        ("EyeLine", "_MainTex", "eyeline"), ("LowEyeLine", "_MainTex", "eyeline_down"), ("EyeWhite", "_MaskTex", "eyewhite"),
        ("Iris", "_IrisTex", "eyeball_texture"), ("Iris", "_HighlightUpTex", "highlightup"), ("Iris", "_HighlightDownTex", "highlightdown"),
    ];

    readonly Dictionary<string, Node> _bones = [];
    readonly Wardrobe _wardrobe;
    readonly SkinRenderer _face;
    readonly int _number;
    int _garments;

    public Figure(Wardrobe wardrobe, int number)
    {
        (_wardrobe, _number) = (wardrobe, number);
        var sex = number % 2 == 0 ? "f" : "m";
        Root = EngineObject.Copy(wardrobe.Model($"C{sex}OrvinBodyNew")).Node;
        Root.Add<CullGroup>();
        // Filled before anything is worn, so that it holds the body's nodes alone; TakeBones tells
        // a garment's own bones by their absence here. If two nodes share a name, the later one
        // stays.
        foreach (var node in Below<Node>(Root, inactive: true)) _bones[node.Name] = node;
        _bones["Object_Default"].Object.Active = _bones["Object_Default_Head"].Object.Active = false;
        var skin = _bones["Object_Body"].Get<Renderer>()!.Materials[0];
        _face = Wear($"C{sex}OrvinHeadNew", _bones["Node_Head"]).InChildren<SkinRenderer>()!;

        var masks = 0;
        foreach (var part in Outfits[number % Outfits.Length])
        {
            // Hair has one model for both sexes and hangs on a node of the head, whose movement it
            // inherits. Other parts hang on the root and need the body's bones.
            var hair = part.StartsWith("cn_", StringComparison.Ordinal);
            var name = hair ? part : $"c{sex}_{part}";
            var worn = Wear(name, hair ? _bones["AccNode_Hair"] : Root);
            if (!hair) TakeBones(worn);
            // Masks are numbered without gaps: a part that has no mask picture leaves the number
            // to the next part that has one.
            if (wardrobe.Picture($"{name}_mask").OrNull() is { } mask) skin.SetTexture($"_CMask{masks++}", mask);
        }

        foreach (var material in Below<Renderer>(Root).SelectMany(renderer => renderer.Materials)) Colour(material);
        Move(0);
    }

    public Node Root { get; }

    /// <summary>Lowers the arms, sways and smiles, so that bones and shapes are new in every frame.</summary>
    public void Move(float time)
    {
        // The number shifts the phase, so that figures side by side don't move in step. As sway
        // runs from -1 to 1, the arms stay between 68 and 72 degrees and the smile between 10 and
        // 50.
        var sway = MathF.Sin(time * 2 + _number);
        _bones["Joint_L_UpperArm"].LocalAngles = new Vector3(0, 0, 70 + 2 * sway);
        _bones["Joint_R_UpperArm"].LocalAngles = new Vector3(0, 0, -70 - 2 * sway);
        _bones["Joint_Spine"].LocalAngles = new Vector3(0, 4 * sway, sway);
        _face.SetShape(_face.Mesh!.ShapeIndex("MouthSmile L"), 30 + 20 * sway);
        _face.SetShape(_face.Mesh!.ShapeIndex("MouthSmile R"), 30 + 20 * sway);
    }

    static List<T> Below<T>(Node node, bool inactive = false) where T : Component
    {
        List<T> found = [];
        node.AllInChildren(found, inactive);
        return found;
    }

    Node Wear(string model, Node on) => EngineObject.Copy(_wardrobe.Model(model), on).Node;

    /// <summary>A garment follows the body's bones; those that only it has move below their counterparts.</summary>
    void TakeBones(Node garment)
    {
        var skin = garment.InChildren<SkinRenderer>()!;
        skin.Bones = [.. skin.Bones.Select(bone => _bones.GetValueOrDefault(bone!.Name, bone))];
        // Takes just the topmost of the garment's own nodes, whose parent has a namesake in the
        // body; deeper ones come along with them. Below has already made a list, so moving nodes
        // doesn't disturb the loop.
        foreach (var own in Below<Node>(garment).Where(node => !_bones.ContainsKey(node.Name) && _bones.ContainsKey(node.Parent!.Name)))
        {
            // The garment itself can pass the filter, as its parent is the body's root, but it has
            // to stay where it is.
            if (own != garment) own.SetParent(_bones[own.Parent!.Name], keepWorld: false);
        }
    }

    void Colour(Material material)
    {
        material.SetColor("_BaseColor", SkinColors[_number % SkinColors.Length]);
        material.SetColor("_MainColor", HairColors[_number % HairColors.Length]);
        foreach (var (surface, property, list) in Patterns)
        {
            if (material.Name.Contains(surface)) material.SetTexture(property, _wardrobe.Picture($"pat_{list}_01"));
        }

        // The count goes up with each clothes material, so neighbours differ: figure 3 gets
        // colours 3, 4, 0 and so on.
        if (material.Shader == "clothes") material.SetColor("_Color1", ClothColors[(_number + _garments++) % ClothColors.Length]);
    }
}

/// <summary>The models and pictures of the content by their names, each read once.</summary>
sealed class Wardrobe(string folder)
{
    readonly ILookup<string, string> _files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        .ToLookup(file => Path.GetFileName(file));
    readonly Dictionary<string, EngineObject?> _read = [];

    public SceneObject Model(string name) => Read($"{name}.glb", bytes => new ModelFile(name, bytes).MakeTemplate()).OrNull()
        ?? throw new FileNotFoundException($"There is no model {name} in {folder}.");

    public Texture? Picture(string name) => Read($"{name}.png", bytes => Texture.Decode(bytes));

    T? Read<T>(string name, Func<byte[], T?> make) where T : EngineObject
    {
        if (!_read.TryGetValue(name, out var asset))
        {
            // An unknown name gives an empty group and so null, which is remembered too, and the
            // disk isn't asked again. Of several files with one name, only the first is read.
            _read[name] = asset = _files[name].Select(file => make(File.ReadAllBytes(file))).FirstOrDefault();
        }

        return (T?)asset;
    }
}
