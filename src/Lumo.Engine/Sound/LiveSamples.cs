namespace Lumo.Engine;

/// <summary>
/// Sound that is still coming, in any rate. It is heard a moment after it came, so that a late delivery leaves no gap,
/// and silent while nothing comes. Whoever sends it has another clock, so its pace follows what has come: the moment
/// stays the same for hours. From any thread.
/// </summary>
sealed class LiveSamples(int channels, int rate)
{
    /// <summary>Of more than the most only the newest is kept.</summary>
    const double MostSeconds = 0.15, NewestSeconds = 0.03;

    /// <summary>
    /// By how much the next piece may be later than the latest one of the last second. A gap shows that it was too
    /// little; a share of that is forgotten each second.
    /// </summary>
    const double LeastReserve = 0.005, MostReserve = 0.06, ReserveAfterGap = 0.01, Forgotten = 0.05;

    /// <summary>So much too much or too little is nothing to correct.</summary>
    const double MuchTooMuch = 0.004, MuchTooLittle = -0.003;

    /// <summary>The share of a difference that is made up for in a second, and the greatest change of the pace.</summary>
    const double Correction = 0.8, MostCorrection = 0.05;

    const double FadeSeconds = 0.004, BlockSeconds = (double)SoundMix.BlockFrames / SoundMix.Rate;

    readonly Lock _gate = new();

    /// <summary>A second, filled round and round.</summary>
    readonly float[] _ring = new float[rate * channels];
    readonly int _newest = (int)(rate * NewestSeconds), _most = (int)(rate * MostSeconds);
    readonly double _step = (double)rate / SoundMix.Rate;
    readonly float _fade = (float)(1 / (rate * FadeSeconds));
    int _start, _frames, _least = int.MaxValue, _blocks;
    double _share, _pace = 1, _reserve = LeastReserve, _silence = MostReserve, _waited;
    float _loudness;
    bool _flows;

    public void Clear()
    {
        lock (_gate)
        {
            (_frames, _share, _flows, _loudness, _silence, _waited) = (0, 0, false, 0, MostReserve, 0);
            StartCounting();
        }
    }

    /// <summary>What would be heard too late is left out.</summary>
    public void Feed(ReadOnlySpan<float> samples)
    {
        lock (_gate)
        {
            var coming = Math.Min(samples.Length / channels, _most);
            if (_frames + coming > _most) Drop(Math.Min(_frames, _frames + coming - _newest));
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
            if (!Begins()) return;
            for (var i = 0; i < block.Length && _flows; i += SoundMix.Channels)
            {
                // Its beginning and its end are soft, or a gap would click.
                _loudness = Math.Clamp(_loudness + (_frames * _fade < 1 ? -_fade : _fade), 0, 1);
                block[i] = _loudness * Sample(0);
                block[i + 1] = _loudness * Sample(channels - 1);
                _share += _step * _pace;
                Drop((int)_share);
                _share -= (int)_share;
                _flows = _frames >= 2;
            }

            Pace();
        }
    }

    bool Begins()
    {
        if (_flows) return true;
        if (_frames < 2) _silence += BlockSeconds;
        else if (_waited < _reserve) _waited += BlockSeconds;
        else _flows = true;
        if (!_flows) return false;

        // A pause is no gap.
        if (_silence < MostReserve) _reserve = Math.Min(_reserve + ReserveAfterGap, MostReserve);
        (_silence, _waited) = (0, 0);
        return true;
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

    /// <summary>After each block: once a second the pace follows from the least that was left.</summary>
    void Pace()
    {
        if (!_flows)
        {
            StartCounting();
            return;
        }

        _least = Math.Min(_least, _frames);
        if (++_blocks < SoundMix.Rate / SoundMix.BlockFrames) return;
        _reserve += (LeastReserve - _reserve) * Forgotten;
        var spare = (double)_least / rate - _reserve;
        StartCounting();
        if (spare is > MuchTooMuch or < MuchTooLittle)
            _pace = 1 + Math.Clamp(spare * Correction, -MostCorrection, MostCorrection);
        else if (_step == 1) _share = 0;
    }

    void StartCounting() => (_least, _blocks, _pace) = (int.MaxValue, 0, 1);
}
