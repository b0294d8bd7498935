namespace Lumo.App.Tool;

/// <summary>The toast's bar. It fades during its last second and then destroys itself.</summary>
public class Messagebox : Component
{
    const float FadeSeconds = 1, LetterSeconds = 0.03f, MostSeconds = 5;
    const int LettersInIdeograph = 3;
    const char FirstIdeograph = '\u2E80';

    public RichLabel messageText;
    public Image background;

    Color bgColor, messageColor;
    float time;
    bool isShow;

    /// <summary>A long message stays longer than asked for, so that it can be read.</summary>
    public void Setmessage(string? message, float showTime)
    {
        (background.Color, messageText.Color) = (bgColor, messageColor);
        (time, isShow) = (MathF.Max(showTime, ReadingTime(message ?? "")), true);
        messageText.Text = message ?? "";
    }

    static float ReadingTime(string message)
    {
        var letters = message.Sum(letter => letter < FirstIdeograph ? 1 : LettersInIdeograph);
        return MathF.Min(FadeSeconds + letters * LetterSeconds, MostSeconds);
    }

    protected override void OnCreated() => (bgColor, messageColor) = (background.Color, messageText.Color);

    protected override void OnFrame()
    {
        if (!isShow) return;
        if (time <= 0)
        {
            // At once, so that a message later in this frame gets a new bar and is not lost with this one.
            DestroyNow(Object);
            return;
        }

        time -= Clock.RealDelta;
        if (time >= 1) return;
        background.Color = bgColor with { A = Math.Clamp(time, 0, bgColor.A) };
        messageText.Color = messageColor with { A = Math.Clamp(time, 0, messageColor.A) };
    }
}
