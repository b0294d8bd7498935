namespace Lumo.Engine;

/// <summary>
/// A smooth way through keys written "seconds: x y z pitch yaw fov; …"; the last three may be left out.
/// </summary>
sealed class PosePath
{
    readonly Curve[] _channels;

    public PosePath(string name, string? moves, string keys, bool loop)
    {
        (Name, Moves) = (name, moves);
        var rows = Array.ConvertAll(
            keys.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries),
            key => Array.ConvertAll(ValueText.Words(key.Replace(':', ' ')), ValueText.Number));
        if (rows.Length == 0 || rows[0].Length is not (4 or 6 or 7) || rows.Any(row => row.Length != rows[0].Length))
            throw new MarkupException("All keys are \"seconds: x y z\", with or without \"pitch yaw\" and \"fov\".");
        if (rows.Zip(rows.Skip(1)).Any(pair => pair.Second[0] <= pair.First[0]))
            throw new MarkupException("The times of the keys must rise.");
        Length = rows[^1][0];
        _channels = [.. Enumerable.Range(1, rows[0].Length - 1).Select(column => Smooth(rows, column, loop))];
    }

    public string Name { get; }

    /// <summary>
    /// The path from the player to what it moves unless code binds something else; "." is the player.
    /// </summary>
    public string? Moves { get; }

    public float Length { get; }

    public void Write(Node node, float time)
    {
        node.LocalPosition = new Vector3(_channels[0].At(time), _channels[1].At(time), _channels[2].At(time));
        if (_channels.Length > 3) node.LocalAngles = new Vector3(_channels[3].At(time), _channels[4].At(time), 0);
        if (_channels.Length > 5 && node.Get<VirtualCamera>() is var camera && camera)
            camera.Fov = _channels[5].At(time);
    }

    /// <summary>It never swings beyond a key, so equal keys hold still. Only a loop has speed at its ends.</summary>
    static Curve Smooth(float[][] rows, int column, bool loop)
    {
        var spans = rows.Length - 1;
        return new Curve([.. rows.Select((row, i) => new CurveKey(row[0], row[column], Through(i), Through(i)))]);

        float Through(int key)
        {
            var (before, after) = (Slope(key - 1), Slope(key));
            return before * after > 0 ? 2 * before * after / (before + after) : 0;
        }

        float Slope(int span)
        {
            if (loop && spans > 0) span = (span + spans) % spans;
            if (span < 0 || span >= spans) return 0;
            return (rows[span + 1][column] - rows[span][column]) / (rows[span + 1][0] - rows[span][0]);
        }
    }
}
