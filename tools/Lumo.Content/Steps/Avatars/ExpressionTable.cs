using System.Xml.Linq;
using Lumo.Content.Building;
using static Lumo.Content.Steps.Avatars.Markup;

namespace Lumo.Content.Steps.Avatars;

/// <summary>
/// The face driver's tables for one head: expressions.txt with the indices of that head's blend shapes.
/// </summary>
sealed class ExpressionTable(ContentPlan plan, GlbFile head)
{
    const int ArkitSlots = 52;

    // In the order in which the face driver numbers them.
    static readonly string[] Meshes =
    [
        "Object_Face", "Object_Mayuge", "Object_NoseLine", "Object_Tooth", "Object_EyeLine", "Object_LowEyeLine",
        "Object_L_EyeBall", "Object_R_EyeBall", "Object_Tongue",
    ];

    readonly List<TableLine> _lines = [.. TextTable.ReadFile(plan["avatar/expressions.txt"])];
    readonly List<string>[] _shapes = Array.ConvertAll(Meshes, head.Shapes);

    public IEnumerable<XElement> ForCamera() => _lines.Select(line => Entry(line, 1));

    public IEnumerable<XElement> ForArkit() =>
        from slot in Enumerable.Range(1, ArkitSlots)
        let line = _lines.Find(line => Slots(line).Contains(slot.ToString()))
            ?? throw _lines[0].Fault($"no entry shows the ARKit slot {slot}")
        select Entry(line, 1f / Slots(line).Length);

    static string[] Slots(TableLine line) => line.Text("arkit").Split(',');

    XElement Entry(TableLine line, float share)
    {
        var entry = Element("expressions", ("name", line[0]), ("isEye", line.Has("eye") ? true : null));
        if (line.Has("eye"))
        {
            return entry.With(Element("staticMeshes",
                ("index", line.Int("eye")), ("uWeight", line.Float("u", 0)), ("vWeight", line.Float("v", 0))));
        }

        var scale = share * line.Float("gain", 1);
        entry.Add(
            from mesh in _shapes.Index()
            where mesh.Item.Contains(line[0])
            let shape = Element("blendShapes", ("index", mesh.Item.IndexOf(line[0])),
                ("blendShapeScale", scale == 1 ? null : scale))
            select Element("meshes", ("index", mesh.Index)).With(shape));
        return entry.HasElements ? entry : throw line.Fault("the head has no blend shape of this name");
    }
}
