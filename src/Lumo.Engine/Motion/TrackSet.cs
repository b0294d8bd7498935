namespace Lumo.Engine;

/// <summary>Tracks of several nodes whose keys lie at the same times, so that one search serves them all.</summary>
/// <param name="Names">Of the nodes, as <see cref="NameIds"/>.</param>
/// <param name="Keys">One row for each time, with a value for each node. Following rotations lie on one side.</param>
sealed record TrackSet(int[] Names, float[] Times, Vector4[] Keys)
{
    public Moment At(float time)
    {
        var found = Times.AsSpan().BinarySearch(time);
        var before = Math.Max(found >= 0 ? found : ~found - 1, 0);
        var after = Math.Min(before + 1, Times.Length - 1);
        return new Moment(Row(before), Row(after), Maths.Share(Times[before], Times[after], time));
    }

    ReadOnlySpan<Vector4> Row(int key) => Keys.AsSpan(key * Names.Length, Names.Length);

    /// <summary>The values of all tracks at one time. Rotations are not normalised.</summary>
    public readonly ref struct Moment(ReadOnlySpan<Vector4> before, ReadOnlySpan<Vector4> after, float share)
    {
        readonly ReadOnlySpan<Vector4> _before = before, _after = after;

        public Vector4 this[int track] => Vector4.Lerp(_before[track], _after[track], share);
    }
}
