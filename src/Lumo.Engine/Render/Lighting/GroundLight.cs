namespace Lumo.Engine;

/// <summary>
/// The light that is baked on the ground of a place, coarsely, for the figures who stand there: warm by a fire, dim
/// under a tree. The model of a place brings it along.
/// </summary>
sealed class GroundLight
{
    const int Side = 64;

    /// <summary>The share of it that reaches a figure, and how far it may change its colours.</summary>
    const float Share = 0.6f, Least = 0.7f, Most = 1.12f;

    readonly Vector3[] _cells;
    readonly Vector2 _scale, _offset;

    /// <param name="ground">Its second coordinates lie evenly over x and z.</param>
    /// <param name="light">Baked for them.</param>
    /// <param name="usual">Where figures show their own colours; none: in the open.</param>
    public GroundLight(Mesh ground, Texture light, Vector2? usual)
    {
        var corners = Enumerable.Range(0, ground.Vertices.Length).OrderBy(i => Across(ground.Vertices[i])).ToArray();
        var (first, last) = (corners[0], corners[^1]);
        var from = Flat(ground.Vertices[first]);
        _scale = (ground.Uv2[last] - ground.Uv2[first]) / (Flat(ground.Vertices[last]) - from) * Side;
        _offset = ground.Uv2[first] * Side - from * _scale - new Vector2(0.5f);
        _cells = Shrink(light);

        var norm = Vector3.Max(usual is { } place ? Between(place * _scale + _offset) : Open(), new Vector3(0.05f));
        for (var i = 0; i < _cells.Length; i++)
        {
            var relative = Vector3.Lerp(Vector3.One, _cells[i] / norm, Share);
            _cells[i] = Vector3.Clamp(relative, new Vector3(Least), new Vector3(Most));
        }

        static float Across(Vector3 corner) => corner.X + corner.Z;
    }

    /// <summary>The running renderers of such ground.</summary>
    public static Roster<MeshRenderer> Grounds { get; } = new();

    /// <summary>What multiplies the colours of a figure at a place; 1 where nothing is baked.</summary>
    public static Vector3 At(Vector3 place)
    {
        foreach (var ground in Grounds)
        {
            if (ground.Mesh.OrNull()?.Light is not { } light) continue;
            var cell = Flat(ground.Node.PointToLocal(place)) * light._scale + light._offset;
            if (cell.X >= 0 && cell.Y >= 0 && cell.X < Side - 1 && cell.Y < Side - 1) return light.Between(cell);
        }

        return Vector3.One;
    }

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);

    static Vector3[] Shrink(Texture light)
    {
        var (pixels, cells) = (light.ReadPixels(), new Vector3[Side * Side]);
        var (width, height) = (light.Width / Side, light.Height / Side);
        for (var i = 0; i < cells.Length; i++)
        {
            for (var k = 0; k < width * height; k++)
            {
                var (x, y) = (i % Side * width + k % width, i / Side * height + k / width);

                // The rows of a picture begin at the bottom, those of the light at the top.
                var at = ((light.Height - 1 - y) * light.Width + x) * 4;
                cells[i] += new Vector3(pixels[at], pixels[at + 1], pixels[at + 2]);
            }

            cells[i] /= 255 * width * height;
        }

        return cells;
    }

    /// <summary>Sunshine by day, the open snow by night; lamps and fires cover less.</summary>
    Vector3 Open() => _cells.OrderBy(cell => cell.Y).ElementAt(_cells.Length * 4 / 5);

    Vector3 Between(Vector2 cell)
    {
        var at = Vector2.Clamp(cell, Vector2.Zero, new Vector2(Side - 1.001f));
        var (x, y) = ((int)at.X, (int)at.Y);
        var (first, share) = (y * Side + x, at - new Vector2(x, y));
        return Vector3.Lerp(
            Vector3.Lerp(_cells[first], _cells[first + 1], share.X),
            Vector3.Lerp(_cells[first + Side], _cells[first + Side + 1], share.X), share.Y);
    }
}
