using static Lumo.Character.ShapeParametersBase;

namespace Lumo.Character;

/// <summary>The members of an enumeration of variables or bones, as tables and models spell them.</summary>
sealed class NameList
{
    readonly Dictionary<string, int> _indices;

    NameList(string[] names) => _indices = names.Index().ToDictionary(name => name.Item, name => name.Index);

    public int Count => _indices.Count;

    public static NameList Of<T>() where T : struct, Enum => Shared<T>.List;

    public int? IndexOf(string? name) => name != null && _indices.TryGetValue(name, out var index) ? index : null;

    /// <summary>
    /// Finds the bones at and below the root. Of several with one name the last, depth first, is taken.
    /// </summary>
    public void Bind(Node root, CustomBoneInfo?[] bones, bool withRestPose, bool inactive = true)
    {
        Array.Clear(bones);
        using var scratch = Scratch<Node>.Rent(out var nodes);
        root.AllInChildren(nodes, inactive);
        foreach (var node in nodes)
        {
            if (IndexOf(node.Name) is not { } index) continue;
            var bound = bones[index] = new(node);
            if (!withRestPose) continue;
            bound.initialPos = node.LocalPosition;
            bound.initialRot = node.LocalRotation;
            bound.initialScale = node.LocalScale;
        }
    }

    static class Shared<T> where T : struct, Enum
    {
        public static readonly NameList List = new(Enum.GetNames<T>());
    }
}
