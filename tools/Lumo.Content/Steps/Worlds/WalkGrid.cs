using SharpGLTF.Schema2;
using Node = SharpGLTF.Schema2.Node;

namespace Lumo.Content.Steps.Worlds;

/// <summary>The ground of a map as a grid: how high it lies, and where a person fits.</summary>
sealed class WalkGrid
{
    const float Cell = 0.25f;

    /// <summary>A little wider than people are.</summary>
    const float Body = 0.35f;

    const float Tall = 1.7f;

    /// <summary>As high as a person steps.</summary>
    const float Step = 0.3f;

    /// <summary>Metres from the middle of a clover to its outline.</summary>
    const float Leaf = 0.3f;

    readonly Vector2 _low;
    readonly int _width, _depth;
    readonly float[] _heights;
    readonly bool[] _reached;

    /// <param name="start">From here everything is walked to.</param>
    public WalkGrid(ModelRoot model, Vector3 start)
    {
        var ground = Triangles(model, "Walk");
        var flat = ground.ConvertAll(Flat);
        _low = flat.Aggregate(Vector2.Min) - new Vector2(Cell);
        var size = (flat.Aggregate(Vector2.Max) - _low) / Cell;
        (_width, _depth) = ((int)size.X + 2, (int)size.Y + 2);
        (_heights, _reached) = (new float[_width * _depth], new bool[_width * _depth]);
        Array.Fill(_heights, float.NegativeInfinity);
        for (var i = 0; i < ground.Count; i += 3) Raise(ground[i], ground[i + 1], ground[i + 2]);

        var free = Array.ConvertAll(_heights, float.IsFinite);
        foreach (var box in Corners(model, "Block").Concat(Corners(model, "Fence")).Chunk(8)) Block(box, free);
        foreach (var node in model.LogicalNodes) Clear(node, free);
        Reach(Index(Flat(start)), free);
    }

    /// <summary>In an order that is always the same and never a row.</summary>
    public IEnumerable<Vector3> Places()
    {
        var random = new Random(1);
        return _reached.Index().Where(cell => cell.Item).Select(cell => cell.Index).OrderBy(_ => random.Next())
            .Select(At);
    }

    /// <summary>Straight on, without a climb that the middle of the way does not share.</summary>
    public bool IsWalkable(Vector3 from, Vector3 to)
    {
        const float Bump = 0.2f;
        var count = (int)(Vector2.Distance(Flat(from), Flat(to)) / (Cell / 2)) + 1;
        return Enumerable.Range(0, count + 1).All(i =>
        {
            var point = Vector3.Lerp(from, to, i / (float)count);
            var cell = Index(Flat(point));
            return cell >= 0 && _reached[cell] && Math.Abs(_heights[cell] - point.Y) < Bump;
        });
    }

    /// <summary>
    /// The shortest way, cell by cell, from any of some points to any of others. Everything can be walked to, so there
    /// is one.
    /// </summary>
    public List<Vector3> Way(IEnumerable<Vector3> from, IEnumerable<Vector3> to)
    {
        var goals = to.Select(point => Index(Flat(point))).ToHashSet();
        var before = from.Select(point => Index(Flat(point))).Distinct().ToDictionary(cell => cell, _ => -1);
        var next = new Queue<int>(before.Keys);
        while (next.TryDequeue(out var cell))
        {
            if (goals.Contains(cell))
            {
                var way = new List<Vector3>();
                for (; cell >= 0; cell = before[cell]) way.Add(At(cell));
                return way;
            }

            foreach (var other in Steps(cell, _reached))
            {
                if (before.TryAdd(other, cell)) next.Enqueue(other);
            }
        }

        return [];
    }

    /// <summary>The nearest place that can be walked to; none within a step or two.</summary>
    public Vector3? Near(Vector3 point)
    {
        var near = from x in Enumerable.Range(-3, 7)
                   from z in Enumerable.Range(-3, 7)
                   let cell = Index(Flat(point) + new Vector2(x, z) * Cell)
                   where cell >= 0 && _reached[cell]
                   orderby x * x + z * z
                   select (Vector3?)At(cell);
        return near.FirstOrDefault();
    }

    /// <summary>Models are mirrored when they are read.</summary>
    public static Vector3 Mirrored(Vector3 point) => point with { X = -point.X };

    /// <summary>Of a triangle at this place, which is none beside it.</summary>
    public static float HeightOf(Vector3 a, Vector3 b, Vector3 c, Vector2 point)
    {
        var area = (b.Z - c.Z) * (a.X - c.X) + (c.X - b.X) * (a.Z - c.Z);
        if (Math.Abs(area) < 1e-9) return float.NegativeInfinity;

        var s = ((b.Z - c.Z) * (point.X - c.X) + (c.X - b.X) * (point.Y - c.Z)) / area;
        var t = ((c.Z - a.Z) * (point.X - c.X) + (a.X - c.X) * (point.Y - c.Z)) / area;
        const float Edge = -1e-5f;
        var isBeside = s < Edge || t < Edge || s + t > 1 - Edge;
        return isBeside ? float.NegativeInfinity : s * a.Y + t * b.Y + (1 - s - t) * c.Y;
    }

    static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    static List<Vector3> Corners(ModelRoot model, string mesh) =>
    [
        .. from node in model.LogicalNodes
           where node.Name == mesh && node.Mesh != null
           from primitive in node.Mesh.Primitives
           from point in primitive.GetVertexAccessor("POSITION").AsVector3Array()
           select Mirrored(point),
    ];

    static List<Vector3> Triangles(ModelRoot model, string mesh) =>
    [
        .. from node in model.LogicalNodes
           where node.Name == mesh && node.Mesh != null
           from primitive in node.Mesh.Primitives
           let points = primitive.GetVertexAccessor("POSITION").AsVector3Array()
           from triangle in primitive.GetTriangleIndices()
           from corner in (int[])[triangle.A, triangle.B, triangle.C]
           select Mirrored(points[corner]),
    ];

    int Index(Vector2 point)
    {
        var cell = (point - _low) / Cell;
        var isInside = cell is { X: >= 0, Y: >= 0 } && cell.X < _width && cell.Y < _depth;
        return isInside ? (int)cell.Y * _width + (int)cell.X : -1;
    }

    Vector3 At(int cell) => new(
        _low.X + (cell % _width + 0.5f) * Cell, _heights[cell], _low.Y + (cell / _width + 0.5f) * Cell);

    /// <summary>The highest ground of a place counts.</summary>
    void Raise(Vector3 a, Vector3 b, Vector3 c)
    {
        foreach (var cell in Around(Vector2.Min(Flat(a), Vector2.Min(Flat(b), Flat(c))),
            Vector2.Max(Flat(a), Vector2.Max(Flat(b), Flat(c)))))
        {
            _heights[cell] = Math.Max(_heights[cell], HeightOf(a, b, c, Flat(At(cell))));
        }
    }

    /// <summary>A box stands upright, its corners in the order of x, y and z.</summary>
    void Block(Vector3[] corners, bool[] free)
    {
        var (across, along) = (Flat(corners[4] - corners[0]) / 2, Flat(corners[1] - corners[0]) / 2);
        var (wide, deep) = (across.Length(), along.Length());
        var middle = corners.Select(Flat).Aggregate(Vector2.Add) / 8;
        var (low, high) = (corners.Min(corner => corner.Y), corners.Max(corner => corner.Y));
        var reach = new Vector2(wide + deep + Body);
        foreach (var cell in Around(middle - reach, middle + reach))
        {
            var offset = Flat(At(cell)) - middle;
            var beside = Math.Max(0, Math.Abs(Vector2.Dot(offset, across / wide)) - wide);
            var before = Math.Max(0, Math.Abs(Vector2.Dot(offset, along / deep)) - deep);
            var isInTheWay = high > _heights[cell] + Step && low < _heights[cell] + Tall;
            if (isInTheWay && float.Hypot(beside, before) < Body) free[cell] = false;
        }
    }

    /// <summary>Nobody who only passes by steps on what would carry them off, or into a floating leaf.</summary>
    void Clear(Node node, bool[] free)
    {
        if (((float?)node.Extras?["clear"] ?? (node.Name == "clover" ? Leaf : null)) is not { } radius) return;
        var (middle, reach) = (Flat(Mirrored(node.WorldMatrix.Translation)), new Vector2(radius + Body));
        foreach (var cell in Around(middle - reach, middle + reach))
        {
            if (Vector2.Distance(Flat(At(cell)), middle) < reach.X) free[cell] = false;
        }
    }

    IEnumerable<int> Around(Vector2 low, Vector2 high)
    {
        var (from, to) = ((low - _low) / Cell, (high - _low) / Cell);
        for (var z = Math.Max(0, (int)from.Y); z <= Math.Min(_depth - 1, (int)to.Y); z++)
        {
            for (var x = Math.Max(0, (int)from.X); x <= Math.Min(_width - 1, (int)to.X); x++)
            {
                yield return z * _width + x;
            }
        }
    }

    void Reach(int start, bool[] free)
    {
        var next = new Stack<int>([start]);
        while (next.TryPop(out var cell))
        {
            if (_reached[cell]) continue;
            _reached[cell] = true;
            foreach (var other in Steps(cell, free)) next.Push(other);
        }
    }

    IEnumerable<int> Steps(int cell, bool[] open) =>
        from other in (int[])[cell - 1, cell + 1, cell - _width, cell + _width]
        where other >= 0 && other < open.Length && open[other]
            && Math.Abs(_heights[other] - _heights[cell]) <= Step
        select other;
}
