namespace Lumo.Server.Catalogue;

/// <summary>A net of ways over the ground of a map.</summary>
internal sealed class Ways
{
    const int SpotsOnWay = 8;

    readonly Vector3[] _points;
    readonly ILookup<int, int> _next;

    public Ways(CatalogueFiles files, string map)
    {
        var net = files.Json<Net>($"ways/{map}.json");
        _points = Array.ConvertAll(net.Points, point => new Vector3(point));
        _next = net.Links.Concat(net.Links.Select(link => new[] { link[1], link[0] }))
            .ToLookup(link => link[0], link => link[1]);
        Places = Array.ConvertAll(net.Places, place => new Place(
            place.Element, place.Seat, new Vector3(place.At), place.Turn));
    }

    public IReadOnlyList<Vector3> Points => _points;

    /// <summary>All over the ways, closely enough to stand anywhere.</summary>
    public IEnumerable<Vector3> Spots =>
        from link in _next
        from end in link
        from step in Enumerable.Range(0, SpotsOnWay)
        select Vector3.Lerp(_points[link.Key], _points[end], (float)step / SpotsOnWay);

    /// <summary>Where one stands to use something.</summary>
    public IReadOnlyList<Place> Places { get; }

    /// <summary>From corner to corner, by the net. The last step leaves it.</summary>
    public List<Vector3> Find(Vector3 from, Vector3 to)
    {
        var (start, goal) = (Nearest(from), Nearest(to));
        var before = new Dictionary<int, int>();
        var open = new PriorityQueue<(int Point, int Before, float Length), float>();
        open.Enqueue((start, -1, 0), 0);
        while (open.TryDequeue(out var step, out _) && !before.ContainsKey(goal))
        {
            if (!before.TryAdd(step.Point, step.Before)) continue;
            foreach (var next in _next[step.Point])
            {
                var length = step.Length + Vector3.Distance(_points[step.Point], _points[next]);
                open.Enqueue((next, step.Point, length), length + Vector3.Distance(_points[next], _points[goal]));
            }
        }

        var way = new List<Vector3> { to };
        for (var point = goal; before.TryGetValue(point, out var earlier); point = earlier) way.Add(_points[point]);
        way.Reverse();
        return way;
    }

    int Nearest(Vector3 place) =>
        Enumerable.Range(0, _points.Length).MinBy(point => Vector3.DistanceSquared(_points[point], place));

    internal sealed record Place(int Element, int Seat, Vector3 Point, float Turn);

    sealed record Net(float[][] Points, int[][] Links, Spot[] Places);

    sealed record Spot(int Element, int Seat, float[] At, float Turn);
}
