namespace Lumo.App.Tool;

/// <summary>The toast's bar. It fades during its last second and then destroys itself.</summary>
public class Messagebox : Component
{
    const float FadeSeconds = 1, LetterSeconds = 0.03f, MostSeconds = 5;
    const int LettersInIdeograph = 3;
    const char FirstIdeograph = '\u2E80';

    public RichLabel messageText;
    public Image background;

    Color _bgColor, _messageColor;
    float _time;
    bool _isShow;

    /// <summary>A long message stays longer than asked for, so that it can be read.</summary>
    public void Setmessage(string? message, float showTime)
    {
        (background.Color, messageText.Color) = (_bgColor, _messageColor);
        (_time, _isShow) = (MathF.Max(showTime, ReadingTime(message ?? "")), true);
        messageText.Text = message ?? "";
    }

    static float ReadingTime(string message)
    {
        var letters = message.Sum(letter => letter < FirstIdeograph ? 1 : LettersInIdeograph);
        return MathF.Min(FadeSeconds + letters * LetterSeconds, MostSeconds);
    }

    protected override void OnCreated() => (_bgColor, _messageColor) = (background.Color, messageText.Color);

    protected override void OnFrame()
    {
        if (!_isShow) return;
        if (_time <= 0)
        {
            // At once, so that a message later in this frame gets a new bar and is not lost with this one.
            DestroyNow(Object);
            return;
        }

        _time -= Clock.RealDelta;
        if (_time >= 1) return;
        background.Color = _bgColor with { A = Math.Clamp(_time, 0, _bgColor.A) };
        messageText.Color = _messageColor with { A = Math.Clamp(_time, 0, _messageColor.A) };
    }
}
