namespace Lumo.Engine;

/// <summary>
/// Sound that is still coming, in any rate. It is heard a moment after it came, so that a late delivery leaves no gap,
/// and silent while nothing comes. From any thread.
/// </summary>
sealed class LiveSamples(int channels, int rate)
{
    const double CushionSeconds = 0.04, MostSeconds = 0.25;

    readonly Lock _gate = new();

    /// <summary>A second, filled round and round.</summary>
    readonly float[] _ring = new float[rate * channels];
    readonly int _cushion = (int)(rate * CushionSeconds), _most = (int)(rate * MostSeconds);
    readonly double _step = (double)rate / SoundMix.Rate;
    int _start, _frames;
    double _share;
    bool _flows;

    public void Clear()
    {
        lock (_gate) (_frames, _share, _flows) = (0, 0, false);
    }

    /// <summary>What would be heard too late is left out.</summary>
    public void Feed(ReadOnlySpan<float> samples)
    {
        lock (_gate)
        {
            var coming = Math.Min(samples.Length / channels, _most);
            if (_frames + coming > _most) Drop(Math.Min(_frames, _frames + coming - _cushion));
            samples = samples[..(coming * channels)];
            var at = (_start + _frames) % rate * channels;
            var first = Math.Min(samples.Length, _ring.Length - at);
            samples[..first].CopyTo(_ring.AsSpan(at));
            samples[first..].CopyTo(_ring);
            _frames += coming;
        }
    }

    /// <summary>Fills a block of the mix as far as the sound goes; the rest stays as it is.</summary>
    public void Take(Span<float> block)
    {
        lock (_gate)
        {
            _flows = _frames >= (_flows ? 2 : _cushion);
            for (var i = 0; i < block.Length && _flows; i += SoundMix.Channels)
            {
                block[i] = Sample(0);
                block[i + 1] = Sample(channels - 1);
                _share += _step;
                Drop((int)_share);
                _share -= (int)_share;
                _flows = _frames >= 2;
            }
        }
    }

    float Sample(int channel)
    {
        var now = _ring[_start * channels + channel];
        return _share == 0 ? now : Maths.Lerp(now, _ring[(_start + 1) % rate * channels + channel], (float)_share);
    }

    void Drop(int frames)
    {
        frames = Math.Min(frames, _frames);
        _start = (_start + frames) % rate;
        _frames -= frames;
    }
}
