namespace Lumo.Benchmarks;

/// <summary>
/// Marks what is filmed: every frame is darker or brighter than the one before, unless both fall into one picture of the
/// film. Now and then the stage flashes while a beep is heard.
/// </summary>
sealed class FilmMarks : Component
{
    /// <summary>Between a frame and the next, in brightness from 0 to 255.</summary>
    public const int Step = 12;

    const float SecondsBetween = 5, FlashSeconds = 0.2f;
    const int Rate = 48000;

    readonly SoundSource _beeper = SceneObject.Find("MapBGM")!.Get<SoundSource>()!;
    readonly RawImage _cover = RecordingSetup.Instance.stickerCanvasBackground;
    float _since = SecondsBetween - 1;
    double _lastChange;
    bool _isDark, _isFlash;

    /// <summary>How many pictures the film has to show.</summary>
    public int Changes { get; private set; }

    public void Begin()
    {
        var beep = new float[(int)(Rate * FlashSeconds)];
        for (var i = 0; i < beep.Length; i++) beep[i] = MathF.Sin(MathF.Tau * 880 * i / Rate);
        (_beeper.Clip, _beeper.Loop) = (SoundClip.FromSamples("beep", beep, 1, Rate), false);
        (_cover.Texture, _cover.Object.Active) = (Texture.White, true);
    }

    protected override void OnFrame()
    {
        _since += Clock.Delta;
        if (Clock.Real - _lastChange >= 1.0 / 30)
        {
            (_isDark, _lastChange) = (!_isDark, Clock.Real);
            Changes++;
        }

        if (_since >= SecondsBetween)
        {
            (_since, _isFlash) = (0, true);
            _beeper.Play();
        }

        _isFlash &= _since < FlashSeconds;
        var shade = _isDark ? 1 - Step / 255f : 1;
        _cover.Color = _isFlash ? new Color(shade, shade, shade, 1) : new Color(0, 0, 0, _isDark ? 0.5f : 0.4f);
    }
}
