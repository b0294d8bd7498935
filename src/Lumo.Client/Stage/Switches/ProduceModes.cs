namespace Lumo.App;

/// <summary>The strip of modes over a shutter, and how the shutter looks in each.</summary>
public sealed class ProduceModes(RowGroup layoutGroup, Image centerImage)
{
    const float TweenSeconds = 0.3f, UsualFont = 42, ChosenFont = 46, UsualAlpha = 0.6f;

    static readonly Vector3 FilmDisc = new(0.72f, 0.72f, 1);

    readonly Dictionary<Button, Mode> _modes = [];

    /// <summary>After the change of mode, by the user or by <see cref="Choose"/>.</summary>
    public event Action<ProduceMode>? Changed;

    /// <summary>The user has chosen, not the program.</summary>
    public event Action? Picked;

    /// <summary>Asked before the user's choice holds; none allows it.</summary>
    public Func<bool>? MayPick { get; init; }

    public Button? Chosen { get; private set; }

    /// <summary>The button of a mode.</summary>
    public Button this[ProduceMode mode] => _modes.First(pair => pair.Value.Type.produceMode == mode).Key;

    /// <param name="button">Chooses it.</param>
    /// <param name="type">For the shoot.</param>
    /// <param name="shootType">For the statistics.</param>
    /// <param name="color">Of the shutter.</param>
    /// <param name="shift">Moves the strip so that this mode stands in its middle.</param>
    public void Add(Button button, LumoProduceType type, ShootType shootType, Color color, float shift)
    {
        _modes[button] = new(type, shootType, color, shift);
        button.Clicked.Add(() =>
        {
            if (MayPick?.Invoke() == false) return;
            Choose(button);
            Picked?.Invoke();
        });
        Mark(button, false);
    }

    public void Choose(Button button)
    {
        var (type, shootType, color, shift) = _modes[button];
        centerImage.ColorTo(color, TweenSeconds);
        centerImage.Node.ScaleTo(type.produceMode == ProduceMode.photo ? Vector3.One : FilmDisc, TweenSeconds);
        layoutGroup.Padding = layoutGroup.Padding with { Left = (int)Math.Max(shift, 0), Right = (int)Math.Max(-shift, 0) };
        Ui.Rebuild(layoutGroup.Rect);
        if (Chosen) Mark(Chosen, false);
        Mark(Chosen = button, true);
        ProduceStatusController.Instance.M_ProduceType = new(type.isMultiple, type.produceMode, type.produceDuration);
        ProduceStatusController.Instance.ShootType = shootType;
        Changed?.Invoke(type.produceMode);
    }

    static void Mark(Button mode, bool chosen)
    {
        var text = mode.InChildren<TextGraphic>()!;
        text.Color = text.Color with { A = chosen ? 1 : UsualAlpha };
        text.Size = chosen ? ChosenFont : UsualFont;
        mode.Node.Child(1).Object.Active = chosen;
    }

    sealed record Mode(LumoProduceType Type, ShootType ShootType, Color Color, float Shift);
}
