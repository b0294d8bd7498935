/*
 * Shows a colour and an optional shine, and reports itself to the callback from Init when clicked.
 * The owner decides which cell is selected; a click alone does not change the checkmark.
 */
namespace Lumo.App.Panel;

/// <summary>One colour to choose, perhaps with its shine.</summary>
public class ColorChangeCell : Component
{
    const float FadeSeconds = 0.2f;

    public Image checkmark, colormark, specular;

    Action<ColorChangeCell>? _callback;

    public Color color { get; private set; }

    public Color? shine { get; private set; }

    public bool selected
    {
        get;
        set
        {
            // Owners set this on all their cells at once, so only a real change may start a fade.
            if (field == value) return;
            field = value;
            checkmark.FadeTo(value ? 1 : 0, FadeSeconds);
        }
    }

    public void Init(Color shown, Color? itsShine, Action<ColorChangeCell> callback)
    {
        (color, shine, _callback) = (shown, itsShine, callback);
        colormark.Color = shown;
        specular.Object.Active = itsShine != null;
        specular.Color = itsShine ?? shown;
        Object.Active = true;
    }

    /// <summary>
    /// Subscribed once; the callback is read at the click, so Init can run again without adding a
    /// second handler.
    /// </summary>
    protected override void OnCreated() => Get<Button>()!.Clicked.Add(() => _callback?.Invoke(this));
}
