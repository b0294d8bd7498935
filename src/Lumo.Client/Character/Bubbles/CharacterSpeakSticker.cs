using System.Diagnostics.CodeAnalysis;

namespace Lumo.Character;

/// <summary>A speech bubble: a line that somebody has said, dots while the user is typing, or both.</summary>
public class CharacterSpeakSticker : Component
{
    const float LifeSeconds = 20, AppearSeconds = 0.5f, VanishSeconds = 1.5f;
    const int MostDots = 3;

    /// <summary>More than a bubble shows, even of emoji. Tens of thousands would hold up the program.</summary>
    const int MostSigns = 1000;

    /// <summary>Stands for a line that only those hear who sit in the same circle.</summary>
    const string Unheard = "...";

    /// <summary>Those of the own user are light.</summary>
    static readonly Color LightGround = new(1, 1, 1, 0.93f), LightInk = new(0x22 / 255f, 0x22 / 255f, 0x22 / 255f);

    static readonly Color DarkGround = new(68 / 255f, 68 / 255f, 68 / 255f, 0.6556f), DarkInk = Color.White;

    public Label text;
    public Image background;
    public float minWidth = 36, maxWidth = 270;

    /// <summary>Seconds from one dot to the next.</summary>
    public float prepareInterval = 0.5f;

    Tween? _fade;
    bool _isHeard, _typing, _speaks;
    float _typed, _ground;
    int _dots;

    /// <summary>Raised once, when the bubble has closed and can serve again.</summary>
    public event Action<CharacterSpeakSticker>? ShutUpCallback;

    public string CurrentValue { get; private set; } = "";

    /// <summary>The circle in which the line was said; 0 for none.</summary>
    public ulong ChatPointID { get; private set; }

    /// <summary>It lies over the line of somebody else, which must not shine through.</summary>
    internal bool Covers
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            background.Color = background.Color with { A = value ? 1 : _ground };
        }
    }

    /// <summary>Seconds since the line was said.</summary>
    public float Age { get; private set; }

    [field: MaybeNull]
    UiGroup Group => field = field.OrNull() ?? Get<UiGroup>().OrNull() ?? Add<UiGroup>();

    public void SetMode(bool light)
    {
        (background.Color, text.Color) = light ? (LightGround, LightInk) : (DarkGround, DarkInk);
        (_ground, Covers) = (background.Color.A, false);
    }

    /// <param name="value">What was said.</param>
    /// <param name="chatPointID">The circle in which it was said; 0 for none.</param>
    /// <param name="shown">The user can hear it.</param>
    public void Speak(string value, ulong chatPointID, bool shown)
    {
        // It stands over the others' screens, too: a row of breaks would cover them.
        var line = value[..Math.Min(value.Length, MostSigns)].ReplaceLineEndings(" ");
        (CurrentValue, ChatPointID, _isHeard) = (line, chatPointID, shown);
        (Age, _speaks, _typing) = (0, true, false);
        Display();
        Group.Alpha = 0;
        Fade(1, AppearSeconds);
    }

    /// <summary>The user begins or stops typing.</summary>
    public void PrepareSpeak(bool value)
    {
        if (_typing == value) return;
        (_typing, _typed, _dots) = (value, 0, 1);
        if (!value && CurrentValue == "") ShutUp(now: true);
        else Display();
        if (value) Fade(1, 0.1f);
    }

    /// <summary>What was hidden can be heard now.</summary>
    public void Show()
    {
        if (_isHeard) return;
        _isHeard = true;
        Display();
    }

    /// <summary>Ends the line. A bubble in which somebody is typing stays with its dots.</summary>
    public void ShutUp(bool now)
    {
        (Age, _speaks, CurrentValue) = (0, false, "");
        if (_typing) Display();
        else if (now) Close();
        else Fade(0, VanishSeconds).OnDone(Close);
    }

    protected override void OnFrame()
    {
        if (_speaks && (Age += Clock.Delta) >= LifeSeconds) ShutUp(now: false);
        if (!_typing || (_typed += Clock.Delta) < prepareInterval) return;
        (_typed, _dots) = (0, _dots % MostDots + 1);
        Display();
    }

    Tween Fade(float alpha, float seconds)
    {
        _fade?.Kill();
        return _fade = Group.FadeTo(alpha, seconds);
    }

    void Close()
    {
        _fade?.Kill();
        Object.Active = false;
        var closed = ShutUpCallback;
        ShutUpCallback = null;
        closed?.Invoke(this);
    }

    /// <summary>The bubble is as wide as with all dots, so that it rests while they run.</summary>
    void Display()
    {
        var words = _isHeard || CurrentValue == "" ? CurrentValue : Unheard;
        text.Tags = false;
        text.Text = words + new string('.', _typing ? _dots : 0);
        var whole = text.Measure(words + new string('.', _typing ? MostDots : 0), maxWidth).X;
        text.Get<LayoutItem>()!.Width = Math.Clamp(whole, minWidth, maxWidth);
    }
}
