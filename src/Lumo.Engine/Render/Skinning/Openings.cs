using System.Runtime.Intrinsics;

namespace Lumo.Engine;

/// <summary>
/// The inside of a garment shows only through its openings: hem, cuffs, collar. This notes on a coarse grid where in
/// the picture they lie.
/// </summary>
sealed class Openings
{
    const int Cells = 64;

    readonly ulong[] _rows = new ulong[Cells];
    Vector4 _toCells;

    /// <summary>The corners of each ring of open edges. Corners at one place count as one: seams are closed.</summary>
    public static int[][] Find(Patch patch)
    {
        Dictionary<Vector3, int> firstAt = new(patch.Corners.Length);
        var same = patch.Corners.Select(rest => rest.Corner.Place)
            .Select((place, i) => firstAt.TryAdd(place, i) ? i : firstAt[place]).ToArray();

        // Along a closed edge two triangles run against each other.
        Dictionary<(int Low, int High), int> balance = new(patch.Triangles.Length / 2);
        for (var i = 0; i < patch.Triangles.Length; i++)
        {
            var (from, to) = (same[patch.Triangles[i]], same[patch.Triangles[i % 3 == 2 ? i - 2 : i + 1]]);
            var edge = (Math.Min(from, to), Math.Max(from, to));
            balance[edge] = balance.GetValueOrDefault(edge) + Math.Sign(to - from);
        }

        var open = balance.Where(edge => edge.Value != 0).Select(edge => edge.Key).ToList();
        var leader = Enumerable.Range(0, same.Length).ToArray();
        foreach (var (low, high) in open) leader[Ring(low)] = Ring(high);
        var onEdges = open.SelectMany(edge => new[] { edge.Low, edge.High }).Distinct();
        return [.. onEdges.GroupBy(Ring, (_, ring) => ring.ToArray())];

        int Ring(int corner)
        {
            while (leader[corner] != corner) corner = leader[corner] = leader[leader[corner]];
            return corner;
        }
    }

    /// <param name="pixels">Of all corners: x, y, -x, -y; no numbers for those behind the camera.</param>
    public void Note(int[][] rings, ReadOnlySpan<Vector4> pixels, Vector2 size)
    {
        _toCells = new Vector4(Cells) / new Vector4(size.X, size.Y, -size.X, -size.Y);
        Array.Clear(_rows);
        foreach (var ring in rings)
        {
            var box = new Vector4(float.MaxValue);
            foreach (var corner in ring) box = Vector4.Min(box, pixels[corner]);
            var (columns, low, high) = float.IsNaN(box.X) ? (ulong.MaxValue, 0, Cells - 1) : CellsOf(box - Vector4.One);
            for (var row = low; row <= high; row++) _rows[row] |= columns;
        }
    }

    /// <param name="box">Least x and y, then the greatest with their signs turned.</param>
    public bool Touch(Vector4 box)
    {
        var (columns, low, high) = CellsOf(box);
        var open = 0UL;
        for (var row = low; row <= high; row++) open |= _rows[row];
        return (open & columns) != 0;
    }

    (ulong Columns, int Low, int High) CellsOf(Vector4 box)
    {
        var cells = Vector128.ConvertToInt32Native(
            Vector4.ClampNative(box * _toCells, Vector4.Zero, new Vector4(Cells - 1)).AsVector128());
        return (ulong.MaxValue << cells[0] & ulong.MaxValue >> (Cells - 1 - cells[2]), cells[1], cells[3]);
    }
}
