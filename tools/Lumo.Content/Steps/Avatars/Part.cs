using Lumo.Content.Building;

namespace Lumo.Content.Steps.Avatars;

/// <summary>A line of parts.txt, a variant together with what it takes over from its model.</summary>
/// <param name="Model">Name of the line whose file shows it.</param>
sealed record Part(Origin Origin, string Name, string Kind, string English, string Chinese, string Model,
    IReadOnlyDictionary<string, string> Fields)
{
    public const string Table = "avatar/parts.txt", Accessory = "accessories";

    const string Right = "_right", Like = "like=";

    static readonly string[] Garments = ["dress", "top", "bottom", "socks", "shoes", "gloves", "coat"];
    static readonly string[] HairKinds = ["hairFront", "hairBack", "hairSide", "hairOver"];
    static readonly string[] AccessoryKinds =
        ["hairaccessory", "hat", "earrings", "necklace", "handaccessory", "handhelds", "other"];
    static readonly string[] AllKinds = [.. Garments, .. HairKinds, .. AccessoryKinds];
    static readonly string[] Ownership = ["free", "rarity"];

    /// <summary>Empty when the line has no such field.</summary>
    public string this[string field] => Fields.GetValueOrDefault(field, "");

    public bool IsHair => HairKinds.Contains(Kind);

    public bool IsGarment => Garments.Contains(Kind);

    /// <summary>Bound to the skeleton of the body, and so made once for each body.</summary>
    public bool IsSkinned => IsGarment || this["skin"] != "";

    public bool IsFree => this["free"] == "yes";

    /// <summary>The kind of part in properties.txt.</summary>
    public string Family => IsHair ? "hair" : IsGarment ? "clothes" : "accessory";

    /// <summary>The name of its part type.</summary>
    public string Type => Kind switch
    {
        _ when IsHair => Kind,
        "dress" => "clothesTop",
        _ when IsGarment => $"clothes{char.ToUpperInvariant(Kind[0])}{Kind[1..]}",
        _ => Accessory,
    };

    public string ListName => "assetlist_" + (IsHair ? "hair_" + Kind[4..].ToLowerInvariant() : $"{Family}_{Kind}");

    public string[] Words(string field) => this[field].Split(',', StringSplitOptions.RemoveEmptyEntries);

    public string Asset(bool male) => Prefix(male) + Name;

    public string ModelFile(bool male) => Prefix(male) + Model;

    string Prefix(bool male) => !IsSkinned ? "cn_" : male ? "cm_" : "cf_";

    /// <summary>By name, in the order of the table. A variant with a twin brings its right-hand piece along.</summary>
    public static OrderedDictionary<string, Part> Read(ContentPlan plan)
    {
        var parts = new OrderedDictionary<string, Part>();
        plan.EachLine(Table, line =>
        {
            var (name, kind) = (line[0], line[1]);
            if (!AllKinds.Contains(kind.Replace(Right, ""))) throw line.Fault($"there is no kind {kind}");

            var part = new Part(line, name, kind, line[2], line[3], name, line.Options);
            var model = line[4].StartsWith(Like) ? line[4][Like.Length..] : null;
            Add(model == null ? part : part.After(Known(model)));
            if (model == null || !line.Has("twin")) return;

            var fields = new Dictionary<string, string> { ["id"] = line["twin"], ["colours"] = line["colours"] };
            var twin = new Part(line, name + Right, kind + Right, $"{line[2]}, right", $"{line[3]}（右）", name, fields);
            Add(twin.After(Known(model + Right)));

            Part Known(string other) =>
                parts.GetValueOrDefault(other) ?? throw line.Fault($"no line above is named {other}");

            void Add(Part next)
            {
                if (next.Name.EndsWith(Right)) next = next.OwnedLike(Known(next.Name[..^Right.Length]));
                if (!parts.TryAdd(next.Name, next))
                {
                    throw line.Fault($"{next.Name} already stands in {parts[next.Name].Origin}");
                }
            }
        });
        return parts;
    }

    public Part? RightTwin(IReadOnlyDictionary<string, Part> parts) => parts.GetValueOrDefault(Name + Right);

    // A print of its own needs a file of its own; who owns the model says nothing about the variant.
    Part After(Part model) => this with
    {
        Model = this["print"] != "" ? Name : model.Model,
        Fields = Merge(Fields, model.Fields.Where(field => !Ownership.Contains(field.Key))),
    };

    Part OwnedLike(Part left) => this with
    {
        Fields = Merge(left.Fields.Where(field => Ownership.Contains(field.Key)), Fields),
    };

    static Dictionary<string, string> Merge(
        IEnumerable<KeyValuePair<string, string>> winning, IEnumerable<KeyValuePair<string, string>> others) =>
        winning.Concat(others).DistinctBy(field => field.Key).ToDictionary();
}
