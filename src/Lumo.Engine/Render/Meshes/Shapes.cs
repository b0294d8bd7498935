namespace Lumo.Engine;

/// <summary>The meshes that the engine draws by itself.</summary>
static class Shapes
{
    /// <summary>From (0, 0) to (1, 1), facing -z.</summary>
    public static Mesh Square { get; } =
        Make([new(0, 0, 0), new(0, 1, 0), new(1, 1, 0), new(1, 0, 0)], [0, 1, 2, 0, 2, 3]);

    /// <summary>From -1 to 1 on each axis, facing outwards.</summary>
    public static Mesh Cube { get; } = Make(
        [.. Enumerable.Range(0, 8).Select(i => new Vector3(i & 1, i >> 1 & 1, i >> 2) * 2 - Vector3.One)],
        [0, 2, 3, 0, 3, 1, 5, 7, 6, 5, 6, 4, 4, 6, 2, 4, 2, 0, 1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3, 4, 0, 1, 4, 1, 5]);

    static Mesh Make(Vector3[] vertices, int[] triangles)
    {
        var uv = Array.ConvertAll(vertices, vertex => new Vector2(vertex.X, vertex.Y));
        var mesh = new Mesh { Vertices = vertices, Uv = uv, Triangles = triangles };
        mesh.Apply();
        return mesh;
    }
}
