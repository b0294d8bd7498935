using Lumo.App.Panel;

namespace Lumo.App.UI;

public delegate void LumoTextInputControlOnSelected();

public delegate void LumoTextInputControlOnDeselected();

/// <summary>
/// What every text box wears beside its field: the course of one edit, the edit menu, growing with the text, coloured
/// spans, and room for an on-screen keyboard.
/// </summary>
public partial class LumoTextInputControl : Component, IPointerDown, IPointerUp
{
    public bool autoResizeHeight = true;

    /// <summary>A field of several lines grows up to this many; 0: it keeps its height.</summary>
    public int maxLineCount;

    public TextTokenColorDefine[] textTokenColors = [];

    /// <summary>Losing the focus does not end the edit; the cancel buttons, the escape key and the owner do.</summary>
    public bool manualDeselect;

    public List<Button> permanentCancelButton = [];
    [NonSerialized] public TextInput inputField;
    [NonSerialized] public bool selected;
    public LumoTextInputControlOnSelected? onSelected;
    public LumoTextInputControlOnDeselected? onDeselected;

    [Stored] Button? _manualCancelButton;
    RichLabel _textComponent;
    float? _restHeight;

    public bool GetIsSelected() => selected;

    public void DeselectInputField()
    {
        if (inputField == null) return;
        HideTextPopupMenu();
        inputField.KeepKeyboard = false;
        inputField.Deactivate();
        _manualCancelButton.OrNull()?.Object.Active = false;
        selected = false;
        if (!moveRectTransform) _keyboardShowed = false;
    }

    /// <summary>An emoji is one character but several string positions.</summary>
    public int CharacterPosToStringPos(int charPos) =>
        _textComponent.Info.Chars is var chars && charPos < chars.Count
            ? chars[Math.Max(charPos, 0)].StringIndex
            : _textComponent.Text.Length;

    /// <summary>-1 where no character begins.</summary>
    public int StringPosToCharacterPos(int stringPos)
    {
        var chars = _textComponent.Info.Chars;
        for (var i = 0; i < chars.Count; i++)
        {
            if (chars[i].StringIndex == stringPos) return i;
        }

        return -1;
    }

    protected override void OnCreated()
    {
        inputField = Get<TextInput>()!;
        _textComponent = inputField.TextLabel;
        (inputField.SelectAllOnFocus, inputField.RestoreOnEscape, inputField.ReadOnly) = (false, false, false);
        (inputField.ResetOnDeactivate, inputField.HideHostBox, inputField.RichEditing) = (true, true, false);
        inputField.Changed.Add(OnValueChanged);
        inputField.SelectionEnded.Add(_ => HideTextPopupMenu());
        inputField.KeyboardChanged.Add(OnTouchScreenKeyboardStatusChanged);
        inputField.Deselected.Add(OnDeselect);
        inputField.Selected.Add(OnSelect);
        inputField.Submitted.Add(OnSubmit);
        inputField.MenuAsked.Add(ShowTextPopupMenu);
        inputField.Overrun.Add(() => UIDialogManager.Instance.Toast(Locale.GetText("Common/fieldFull"), 2));
        if (textTokenColors.Length > 0) _textComponent.BeforeDrawText += OnPreRenderText;

        _manualCancelButton.OrNull()?.Object.Active = false;
        _manualCancelButton.OrNull()?.Clicked.Add(DeselectInputField);
        foreach (var button in permanentCancelButton) button.Clicked.Add(DeselectInputField);
    }

    protected override void OnStarted() => FitHeight();

    protected override void OnDisabled() => DeselectInputField();

    protected override void OnDestroyed() => Destroy(_menu.OrNull()?.Object);

    void OnSelect(string text)
    {
        selected = true;
        onSelected?.Invoke();
    }

    void OnSubmit(string text)
    {
        DeselectInputField();
        Ui.Select(null);
    }

    void OnDeselect(string text)
    {
        HideTextPopupMenu();
        SettleFocusLoss().Forget();
    }

    /// <summary>Only at the end of the frame is it known whether somebody gave the focus back.</summary>
    async Task SettleFocusLoss()
    {
        await Wait.FrameEnd();
        if (!Alive || inputField.Editing) return;
        inputField.ReleaseSelection();
        if (!manualDeselect) DeselectInputField();
        onDeselected?.Invoke();
    }

    void ShowCancelButtons()
    {
        _manualCancelButton.OrNull()?.Object.Active = true;
        foreach (var button in permanentCancelButton) button.Object.Active = true;
    }

    void OnValueChanged(string value)
    {
        HideTextPopupMenu();
        FitHeight();
    }

    void FitHeight()
    {
        if (inputField.Lines == LineType.Single || maxLineCount <= 0 || !autoResizeHeight) return;
        var item = Get<LayoutItem>();
        _restHeight ??= item != null && item.Height >= 0 ? item.Height : Rect.Area.Height;
        var lines = _textComponent.Info.Lines;
        var padding = -inputField.Viewport.SizeDelta.Y;
        var height = MathF.Max(_restHeight.Value, lines.Take(maxLineCount).Sum(line => line.Height) + padding);
        item.OrNull()?.Height = height;
        Rect.SetSize(Axis.Vertical, height);

        // Typing in the middle of a long text must not carry the view away from the caret.
        var atEnd = inputField.SelectionFocus == inputField.Text.Length;
        if (lines.Count >= maxLineCount && atEnd) inputField.ScrollText(1);
    }

    void OnPreRenderText(TextInfo textInfo)
    {
        foreach (var token in textTokenColors)
        {
            foreach (var (start, end) in token.SpansIn(_textComponent.Text))
            {
                var (first, after) = (StringPosToCharacterPos(start), StringPosToCharacterPos(end));
                for (var i = first; first >= 0 && i < after - 1; i++)
                {
                    if (!textInfo.Chars[i].IsSprite) textInfo.SetColor(i, token.color);
                }
            }
        }
    }
}
