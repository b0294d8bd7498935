namespace Lumo.App.Panel;

/// <summary>Runs once the dialog has faded out, with the code of the pressed button.</summary>
public delegate void DialogCallback(int result);

/// <summary>Gets the code and the entered text at the press; true keeps the dialog open.</summary>
public delegate TReturn DialogCallback<in T1, in T2, out TReturn>(T1 result, T2 input);

/// <inheritdoc cref="DialogCallback{T1, T2, TReturn}"/>
public delegate Task<TReturn> AsyncDialogCallback<in T1, in T2, TReturn>(T1 result, T2 input);

/// <summary>
/// The component of a template in "UIDialogs". It fills itself and reports presses; only the manager closes it.
/// </summary>
public abstract class BaseDialog : Component
{
    public static readonly Color CaptionColor = new(32 / 255f, 32 / 255f, 32 / 255f);
    public static readonly Color HighlightColor = new(1, 75 / 255f, 49 / 255f);

    /// <summary>
    /// Work waits for its answer, so that nothing that loads may cover it. One that stays open while it works, such as one
    /// that sells something, is covered like any screen.
    /// </summary>
    public virtual bool IsAwaited => false;

    /// <summary>Dialogs that need other arguments have a set-up call of their own and leave this one empty.</summary>
    public abstract void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0);

    /// <summary>
    /// Fills the empty public component fields from the objects of the same name; of several the last one wins.
    /// </summary>
    public void InitializeComponent() => FieldBinder.Bind(this);

    /// <summary>The back key, which leaves a dialog alone: it waits for an answer.</summary>
    public virtual void OnEscapeUsed()
    {
    }

    /// <summary>Its answer was not taken, and it waits for another one.</summary>
    public virtual void OnStays()
    {
    }

    /// <summary>As high as its content, up to a limit from which on it scrolls. Answers whether it does.</summary>
    protected static bool LimitHeight(ScrollArea scroll, float most)
    {
        Ui.UpdateCanvases();
        var height = scroll.Content.Area.Height;
        var area = scroll.Get<LayoutItem>()!;
        area.MinHeight = area.Height = MathF.Min(height, most);
        return scroll.Vertical = height >= most;
    }

    protected virtual void OnClick(int result) => UIDialogManager.Instance.DialogResult(this, result);

    /// <summary>From now on the button reports this result and nothing else.</summary>
    protected void Bind(Button button, int result)
    {
        button.Clicked.Clear();
        button.Clicked.Add(() => OnClick(result));
    }
}
