using System.Buffers;

namespace Lumo.Engine;

/// <summary>
/// The ground of a map in cells: how high it is, and how much room there is around the middle of each. It never
/// changes, so that ways can be searched on any thread.
/// </summary>
sealed class NavGrid
{
    const float Cell = 0.2f, HighestStep = 0.35f, SteepestSlope = 50, Headroom = 1.7f;

    /// <summary>Obstacles farther away are all the same.</summary>
    const float MostRoom = 0.5f;

    /// <summary>Kept from what stands beside the way, beyond the own radius.</summary>
    const float Comfort = 0.06f;

    /// <summary>A place too narrow to walk by, such as the edge of a bench, is still reached from so near.</summary>
    const float LastStride = 0.6f;

    static readonly (int X, int Z)[] Directions =
        [(1, 0), (0, 1), (-1, 0), (0, -1), (1, 1), (-1, 1), (-1, -1), (1, -1)];

    readonly Vector2 _corner;
    readonly int _width, _length;
    readonly float[] _height, _room;

    /// <summary>The same for all cells between which one can walk.</summary>
    readonly int[] _part;

    public NavGrid(List<Surface> ground, List<Surface> obstacles)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var surface in ground)
        {
            var (low, high) = surface.Triangle.Outline;
            (min, max) = (Vector2.Min(min, low), Vector2.Max(max, high));
        }

        if (ground.Count > 0) (_corner, _width, _length) = (min, Cells(max.X - min.X), Cells(max.Y - min.Y));
        (_height, _room) = (new float[_width * _length], new float[_width * _length]);
        Array.Fill(_height, float.NegativeInfinity);
        foreach (var surface in ground) Lay(surface.Triangle);

        var solid = new int[_room.Length];
        foreach (var surface in ground) Obstruct(surface, solid);
        foreach (var surface in obstacles) Obstruct(surface, solid);
        for (var i = 0; i < solid.Length; i++)
        {
            if (solid[i] != 0 || IsOnEdge(i)) _room[i] = 0;
        }

        _part = new int[_room.Length];
        for (var i = 0; i < _part.Length; i++)
        {
            if (_part[i] == 0 && HasRoom(i, NavMesh.UsualRadius + Comfort)) Join(i);
        }

        static int Cells(float length) => (int)(length / Cell) + 1;
    }

    /// <summary>The place itself when it is free, or beside what is and not inside of a thing.</summary>
    public bool Nearest(Vector3 place, float within, float radius, out Vector3 on)
    {
        var (cell, own) = (NearestFree(place, within, radius), CellAt(place));
        on = cell < 0 ? place : Middle(cell);
        if (cell >= 0 && HasRoom(own, 0) && Vector3.Distance(on, place) < LastStride)
            on = place with { Y = _height[own] };
        return cell >= 0;
    }

    /// <summary>The nearest one to which one can walk from elsewhere.</summary>
    public bool Reach(Vector3 from, Vector3 place, float within, out Vector3 on)
    {
        var start = NearestFree(from, within, NavMesh.UsualRadius);
        var cell = start < 0 ? -1 : NearestFree(place, within, NavMesh.UsualRadius, _part[start]);
        on = cell < 0 ? from : Middle(cell);
        return cell >= 0;
    }

    /// <summary>The corners of a short way to the nearest place that can be reached; the start is left out.</summary>
    public List<Vector3> FindWay(Vector3 from, Vector3 to, float radius)
    {
        var start = NearestFree(from, float.MaxValue, radius);
        if (start < 0) return [];
        var goal = NearestFree(to, float.MaxValue, radius);
        var (cost, before) = (ArrayPool<float>.Shared.Rent(_room.Length), ArrayPool<int>.Shared.Rent(_room.Length));
        Array.Fill(cost, float.MaxValue, 0, _room.Length);
        try
        {
            var end = Search(start, goal, radius, cost, before);
            List<Vector3> way = [];
            for (var cell = end; cell != start; cell = before[cell]) way.Add(Middle(cell));
            way.Add(Middle(start));
            way.Reverse();
            if (end == goal && Nearest(to, float.MaxValue, radius, out var last)) way.Add(last);
            return Straighten(from, way, radius);
        }
        finally
        {
            ArrayPool<float>.Shared.Return(cost);
            ArrayPool<int>.Shared.Return(before);
        }
    }

    /// <summary>Where the search ended: at the goal, or as near to it as one can come.</summary>
    int Search(int start, int goal, float radius, float[] cost, int[] before)
    {
        var (open, nearest) = (new PriorityQueue<int, float>(), start);
        cost[start] = 0;
        open.Enqueue(start, 0);
        while (open.TryDequeue(out var cell, out var estimate))
        {
            var left = Distance(cell, goal);
            if (estimate > cost[cell] + left + 0.001f) continue;
            if (left < Distance(nearest, goal)) nearest = cell;
            if (cell == goal) break;
            for (var i = 0; i < Directions.Length; i++)
            {
                var next = Step(cell, Directions[i], radius);
                if (next < 0) continue;
                var sum = cost[cell] + Distance(cell, next);
                if (sum >= cost[next]) continue;
                (cost[next], before[next]) = (sum, cell);
                open.Enqueue(next, sum + Distance(next, goal));
            }
        }

        return nearest;
    }

    void Join(int first)
    {
        var open = new Stack<int>([first]);
        _part[first] = first + 1;
        while (open.TryPop(out var cell))
        {
            foreach (var direction in Directions)
            {
                var next = Step(cell, direction, NavMesh.UsualRadius);
                if (next < 0 || _part[next] != 0) continue;
                _part[next] = first + 1;
                open.Push(next);
            }
        }
    }

    /// <summary>The next cell in a direction, or -1; no corner is cut.</summary>
    int Step(int cell, (int X, int Z) direction, float radius)
    {
        var next = Beside(cell, direction);
        if (!HasRoom(next, radius + Comfort) || Math.Abs(_height[next] - _height[cell]) > HighestStep) return -1;
        if (direction.X == 0 || direction.Z == 0) return next;
        return Step(cell, (direction.X, 0), radius) < 0 || Step(cell, (0, direction.Z), radius) < 0 ? -1 : next;
    }

    int Beside(int cell, (int X, int Z) direction)
    {
        var (x, z) = (cell % _width + direction.X, cell / _width + direction.Z);
        return x < 0 || z < 0 || x >= _width || z >= _length ? -1 : z * _width + x;
    }

    /// <summary>Leaves out every corner that can be passed in a straight line.</summary>
    List<Vector3> Straighten(Vector3 from, List<Vector3> way, float radius)
    {
        List<Vector3> corners = [];
        var (at, i) = (from, 0);
        while (i < way.Count)
        {
            var far = i;
            for (var next = i + 1; next < way.Count && IsClear(at, way[next], radius); next++) far = next;
            corners.Add(at = way[far]);
            i = far + 1;
        }

        return corners;
    }

    bool IsClear(Vector3 from, Vector3 to, float radius)
    {
        var parts = (int)(Vector3.Distance(from, to) / (Cell / 2)) + 1;
        var before = _height[Math.Max(CellAt(from), 0)];
        for (var i = 1; i <= parts; i++)
        {
            var cell = CellAt(Vector3.Lerp(from, to, (float)i / parts));
            if (!HasRoom(cell, radius + Comfort) || Math.Abs(_height[cell] - before) > HighestStep) return false;
            before = _height[cell];
        }

        return true;
    }

    /// <summary>-1 when there is none so near.</summary>
    /// <param name="part">Only there, unless 0.</param>
    int NearestFree(Vector3 point, float within, float radius, int part = 0)
    {
        var (best, found) = (within, -1);
        var (x, z) = ((int)MathF.Floor((point.X - _corner.X) / Cell), (int)MathF.Floor((point.Z - _corner.Y) / Cell));
        for (var ring = 0; (ring - 1) * Cell < best && ring <= 2 * Math.Max(_width, _length); ring++)
        {
            for (var i = -ring; i <= ring; i++)
            {
                for (var j = -ring; j <= ring; j += Math.Abs(i) == ring || ring == 0 ? 1 : 2 * ring)
                {
                    var (column, row) = (x + i, z + j);
                    if (column < 0 || row < 0 || column >= _width || row >= _length) continue;
                    var cell = row * _width + column;
                    if (!HasRoom(cell, radius + Comfort) || (part != 0 && _part[cell] != part)) continue;
                    var distance = Vector3.Distance(Middle(cell), point);
                    if (ring == 0) distance = Math.Abs(_height[cell] - point.Y);
                    if (distance <= best) (best, found) = (distance, cell);
                }
            }
        }

        return found;
    }

    bool HasRoom(int cell, float radius) => cell >= 0 && _room[cell] > radius;

    int CellAt(Vector3 point)
    {
        var (x, z) = ((point.X - _corner.X) / Cell, (point.Z - _corner.Y) / Cell);
        return x < 0 || z < 0 || x >= _width || z >= _length ? -1 : (int)z * _width + (int)x;
    }

    Vector3 Middle(int cell) => new(
        _corner.X + (cell % _width + 0.5f) * Cell, _height[cell], _corner.Y + (cell / _width + 0.5f) * Cell);

    float Distance(int from, int to) => Vector3.Distance(Middle(from), Middle(to));

    /// <summary>Ground; the highest one counts.</summary>
    void Lay(Triangle triangle)
    {
        var room = Maths.Angle(Vector3.UnitY, triangle.Normal) is > SteepestSlope and < 180 - SteepestSlope
            ? 0 : MostRoom;
        foreach (var cell in Around(triangle, 0))
        {
            if (triangle.HeightAt(Middle(cell)) is { } height && height > _height[cell])
                (_height[cell], _room[cell]) = (height, room);
        }
    }

    /// <summary>
    /// Counts, too, how often one leaves solid things upwards from a cell, less how often one enters them: 0 outside.
    /// </summary>
    void Obstruct(in Surface surface, int[] solid)
    {
        var (triangle, margin, depth) = surface;
        var (slice, present, floor) = (default(Slice), false, float.NaN);
        foreach (var cell in Around(triangle, MostRoom + margin))
        {
            if (_room[cell] <= 0) continue;
            if (_height[cell] != floor)
            {
                floor = _height[cell];
                present = Slice.Cut(triangle, margin, floor + HighestStep, floor + Headroom + depth, out slice);
            }

            var middle = Middle(cell);
            if (present) _room[cell] = Math.Min(_room[cell], slice.Gap(new Vector2(middle.X, middle.Z), out _));
            if (triangle.HeightAt(middle) > floor + HighestStep) solid[cell] += triangle.Normal.Y > 0 ? 1 : -1;
        }
    }

    /// <summary>Whether it is the last one before a fall.</summary>
    bool IsOnEdge(int cell)
    {
        foreach (var direction in Directions)
        {
            if (Beside(cell, direction) is >= 0 and var next && _height[next] < _height[cell] - HighestStep) return true;
        }

        return false;
    }

    IEnumerable<int> Around(Triangle triangle, float distance)
    {
        var (min, max) = triangle.Outline;
        var margin = new Vector2(distance + Cell);
        var (low, high) = ((min - _corner - margin) / Cell, (max - _corner + margin) / Cell);
        for (var z = Math.Max((int)low.Y, 0); z < Math.Min(high.Y, _length); z++)
        {
            for (var x = Math.Max((int)low.X, 0); x < Math.Min(high.X, _width); x++) yield return z * _width + x;
        }
    }

    /// <summary>What a collider adds: a triangle in the world, and by how much it is thicker and deeper.</summary>
    public readonly record struct Surface(Triangle Triangle, float Margin, float Depth);
}
