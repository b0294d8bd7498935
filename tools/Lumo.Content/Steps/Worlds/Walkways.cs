using System.Text.Json;
using SharpGLTF.Schema2;
using Node = SharpGLTF.Schema2.Node;

namespace Lumo.Content.Steps.Worlds;

/// <summary>
/// Lays a net of ways over a map, on which the backend lets residents walk without knowing its ground, and tells where
/// one stands to use a thing.
/// </summary>
static class Walkways
{
    const float Spacing = 3, MostLength = 6.5f;

    public static byte[] Make(string file, Vector3 start)
    {
        var model = ModelRoot.Load(file);
        var grid = new WalkGrid(model, start);
        var places = model.LogicalNodes.Where(node => node.Name == "targetPoint").Select(PlaceOf)
            .Where(place => place != null && grid.Near(place.Point) != null).ToList();
        List<Vector3> points = [.. places.Select(place => grid.Near(place!.Point)!.Value)];
        foreach (var point in grid.Places())
        {
            if (points.TrueForAll(other => Vector3.Distance(other, point) > Spacing)) points.Add(point);
        }

        while (Apart(points, Links(grid, points)) is var (here, there) && there.Count > 0)
        {
            Join(grid, points, here, there);
        }

        return JsonSerializer.SerializeToUtf8Bytes(new
        {
            points = points.Select(Rounded),
            links = Links(grid, points).Select(link => new[] { link.One, link.Other }),
            places = places.Select(place => new
            {
                element = place!.Element,
                seat = place.Seat,
                at = Rounded(place.Point),
                turn = place.Turn,
            }),
        });
    }

    static List<(int One, int Other)> Links(WalkGrid grid, List<Vector3> points) =>
    [
        .. from one in Enumerable.Range(0, points.Count)
           from other in Enumerable.Range(one + 1, points.Count - one - 1)
           where Vector3.Distance(points[one], points[other]) < MostLength
               && grid.IsWalkable(points[one], points[other])
           select (one, other),
    ];

    /// <summary>What hangs together with the first point, and what does not.</summary>
    static (List<Vector3> Here, List<Vector3> There) Apart(List<Vector3> points, List<(int One, int Other)> links)
    {
        var ways = links.Concat(links.Select(link => (One: link.Other, Other: link.One)))
            .ToLookup(link => link.One, link => link.Other);
        var found = new HashSet<int>();
        var next = new Stack<int>([0]);
        while (next.TryPop(out var point))
        {
            if (!found.Add(point)) continue;
            foreach (var other in ways[point]) next.Push(other);
        }

        var parts = points.Index().ToLookup(point => found.Contains(point.Index), point => point.Item);
        return ([.. parts[true]], [.. parts[false]]);
    }

    /// <summary>Round corners and up stairs, with as few points as will do.</summary>
    static void Join(WalkGrid grid, List<Vector3> points, List<Vector3> here, List<Vector3> there)
    {
        var way = grid.Way(here, there);
        for (var at = 0; at < way.Count - 1;)
        {
            var next = way.FindLastIndex(point => grid.IsWalkable(way[at], point)
                && Vector3.Distance(way[at], point) < MostLength);
            at = Math.Max(next, at + 1);
            points.Add(way[at]);
        }

        points.Add(way[0]);
    }

    static float[] Rounded(Vector3 point) =>
        [MathF.Round(point.X, 2), MathF.Round(point.Y, 2), MathF.Round(point.Z, 2)];

    /// <summary>None for a cabin, which takes its seats along.</summary>
    static Place? PlaceOf(Node target)
    {
        var parents = new List<Node>();
        for (var node = target.VisualParent; node != null; node = node.VisualParent) parents.Add(node);
        var element = parents.Find(node => node.Extras?["element"] != null);
        if (element == null || (string?)element.Extras!["element"] == "Cable") return null;

        var seat = parents.Select(node => (int?)node.Extras?["interactionObjectID"]).FirstOrDefault(id => id != null);
        var point = WalkGrid.Mirrored(target.WorldMatrix.Translation);

        // Who picks a clover looks at it.
        var facing = (string?)element.Extras!["element"] is "Collection" or "Facility"
            ? target.VisualParent
            : target.VisualParent.VisualChildren.First(node => node.Name == "towardsTarget");
        var ahead = WalkGrid.Mirrored(facing.WorldMatrix.Translation) - point;
        var turn = float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Z));
        return new((int)element.Extras!["id"]!, seat ?? 1, point, MathF.Round(turn, 1));
    }

    sealed record Place(int Element, int Seat, Vector3 Point, float Turn);
}
