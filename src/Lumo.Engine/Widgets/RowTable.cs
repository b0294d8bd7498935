namespace Lumo.Engine;

/// <summary>Where the rows of a list lie, counted from the first one's start.</summary>
sealed class RowTable
{
    /// <summary>The size of a row that takes no room, not even a gap.</summary>
    public const float LeftOut = -1;

    readonly List<float> _sizes = [];

    /// <summary>One more than rows; those below <see cref="_summed"/> are up to date.</summary>
    readonly List<double> _starts = [0];
    int _summed = 1;

    public int Count => _sizes.Count;

    public float Spacing
    {
        get;
        set
        {
            if (field != value) _summed = 1;
            field = value;
        }
    }

    public float Length => Start(Count) is var end and not 0 ? end - Spacing : 0;

    public void Clear()
    {
        _sizes.Clear();
        _starts.RemoveRange(1, _starts.Count - 1);
        _summed = 1;
    }

    public void Add(float size)
    {
        _sizes.Add(size);
        _starts.Add(0);
    }

    public void Set(int index, float size)
    {
        _sizes[index] = size;
        _summed = Math.Min(_summed, index + 1);
    }

    public bool IsLeftOut(int index) => _sizes[index] == LeftOut;

    public float Size(int index) => MathF.Max(_sizes[index], 0);

    public float Start(int index)
    {
        for (; _summed <= index; _summed++)
        {
            var row = _summed - 1;
            _starts[_summed] = _starts[row] + (IsLeftOut(row) ? 0 : _sizes[row] + Spacing);
        }

        return (float)_starts[index];
    }

    public float End(int index) => Start(index) + Size(index);

    /// <summary>The first row that ends after a place, else the last; 0 without rows.</summary>
    public int IndexAt(float place)
    {
        var (low, high) = (0, Count - 1);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (End(middle) > place) high = middle;
            else low = middle + 1;
        }

        return low;
    }
}
