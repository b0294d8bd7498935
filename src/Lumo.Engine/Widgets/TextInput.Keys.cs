using System.Text;

namespace Lumo.Engine;

public partial class TextInput
{
    const int UndoSteps = 100;

    readonly List<(string Text, int Anchor, int Focus)> _undo = [], _redo = [];
    bool _userIsChanging;

    /// <summary>The last thing done was typing here, so more of the same word is the same undo step.</summary>
    bool _typingOn;

    /// <summary>Where a line wraps one index has two places; this picks the end of the upper line.</summary>
    bool _atLineEnd;

    /// <summary>The x that moving up and down keeps across shorter lines.</summary>
    float? _column;

    internal void TakeText(string text)
    {
        _composition = "";
        Replace(From, To, text, sameStep: _typingOn && !text.StartsWith(' '));
        _typingOn = true;
    }

    internal void TakeComposition(string text, int caret)
    {
        if (ReadOnly) return;
        if (text.Length > 0) Replace(From, To, "");
        (_composition, _compositionCaret) = (text, Math.Clamp(caret, 0, text.Length));
        View.RevealCaret();
    }

    internal void TakeKey(Key key, bool shift, bool control)
    {
        if (_composition.Length > 0)
        {
            // The keys belong to the input method.
            if (key == Key.Escape) DropComposition();
            return;
        }

        var before = control ? TextSteps.PreviousWord(_text, _focus) : TextSteps.Previous(_text, _focus);
        var after = control ? TextSteps.NextWord(_text, _focus) : TextSteps.Next(_text, _focus);
        var collapses = From != To && !shift;
        switch (key)
        {
            case Key.Left: MoveCaret(collapses ? From : before, shift); break;
            case Key.Right: MoveCaret(collapses ? To : after, shift); break;
            case Key.Up or Key.Down: MoveByLine(key == Key.Up ? -1 : 1, shift); break;
            case Key.Home or Key.End when control: MoveCaret(key == Key.Home ? 0 : _text.Length, shift); break;
            case Key.Home: MoveInLine(View.LineOf(_focus, _atLineEnd), float.MinValue, shift); break;
            case Key.End: MoveInLine(View.LineOf(_focus, _atLineEnd), float.MaxValue, shift); break;
            case Key.Backspace or Key.Delete when From != To: Replace(From, To, ""); break;
            case Key.Backspace: Replace(before, _focus, ""); break;
            case Key.Delete: Replace(_focus, after, ""); break;
            case Key.Enter: Enter(shift, control); break;
            case Key.Escape: Cancel(); break;
            case Key.Tab: MoveToNeighbour(shift ? -1 : 1); break;
            case Key.A when control: SetSelection(0, _text.Length); break;
            case Key.C or Key.X when control && From != To: CopySelection(cut: key == Key.X); break;
            case Key.V when control: Replace(From, To, Clipboard.Text); break;
            case Key.Z when control && !shift: Recall(_undo, _redo); break;
            case Key.Z or Key.Y when control: Recall(_redo, _undo); break;
        }
    }

    void MoveByLine(int by, bool extend)
    {
        var column = _column ?? View.CaretAt(_focus, _atLineEnd).X;
        var line = View.LineOf(_focus, _atLineEnd) + by;
        if (line < 0 || line >= View.LineCount) MoveCaret(line < 0 ? 0 : _text.Length, extend);
        else MoveInLine(line, column, extend);
        _column = column;
    }

    void MoveInLine(int line, float x, bool extend)
    {
        MoveCaret(View.IndexInLine(line, x), extend);
        _atLineEnd = View.LineOf(_focus, false) > line;
    }

    void Enter(bool shift, bool control)
    {
        var breaksLine = (Lines == LineType.MultiNewLine && !control) || (Lines == LineType.MultiSubmit && shift);
        if (breaksLine) Replace(From, To, "\n");
        else Leave(KeyboardStatus.Done);
    }

    void Cancel()
    {
        if (RestoreOnEscape) Text = _textAtFocus;
        Leave(KeyboardStatus.Cancelled);
    }

    void Leave(KeyboardStatus status)
    {
        Finish(status);

        // A handler may have asked for more.
        if (Editing) return;
        ReleaseSelection();
        if (Ui.Selected == Object) Ui.Select(null);
    }

    /// <summary>Among the fields that a press could reach.</summary>
    void MoveToNeighbour(int by)
    {
        var fields = new List<TextInput>();
        InParents<Canvas>().OrNull()?.AllInChildren(fields);
        fields.RemoveAll(other => other != this && (other.ReadOnly || !other.Usable || !other.IsUncovered()));
        if (fields.Count < 2) return;
        var next = fields[(fields.IndexOf(this) + by + fields.Count) % fields.Count];
        next.Activate();
        next.SetSelection(0, next._text.Length);
    }

    bool IsUncovered() => Handlers.Nearest<TextInput>(HitTest.At(HitTest.ScreenBox(Rect).Center, out _)) == Object;

    void CopySelection(bool cut)
    {
        Clipboard.Text = _text[From..To];
        if (cut) Replace(From, To, "");
    }

    /// <summary>An edit by the user: filtered, cut to the limit, and kept for undo.</summary>
    void Replace(int start, int end, string with, bool sameStep = false)
    {
        if (ReadOnly) return;
        var taken = CutToLimit(Filter(with), _text.Remove(start, end - start));
        if (taken.Length == 0 && with.Length > 0) return;
        var text = string.Concat(_text.AsSpan(0, start), taken, _text.AsSpan(end));
        var caret = start + taken.Length;
        if (text == _text)
        {
            MoveCaret(caret, extend: false);
            return;
        }

        if (!sameStep || _undo.Count == 0) _undo.Add((_text, _anchor, _focus));
        if (_undo.Count > UndoSteps) _undo.RemoveAt(0);
        _redo.Clear();
        ChangeAsUser(text, caret, caret);
    }

    string CutToLimit(string added, string rest)
    {
        var (length, characters) = (0, TextSteps.Count(rest));
        while (length < added.Length)
        {
            var limit = LimitFor?.Invoke(rest + added[..length]) ?? CharacterLimit;
            if (limit <= 0) return added;
            var next = TextSteps.Next(added, length);
            if ((LimitFor == null ? ++characters : rest.Length + next) > limit) break;
            length = next;
        }

        if (length < added.Length) Overrun.Invoke();
        return added[..length];
    }

    void Recall(List<(string Text, int Anchor, int Focus)> from, List<(string Text, int Anchor, int Focus)> to)
    {
        if (ReadOnly || from.Count == 0) return;
        var (text, anchor, focus) = from[^1];
        from.RemoveAt(from.Count - 1);
        to.Add((_text, _anchor, _focus));
        ChangeAsUser(text, anchor, focus);
    }

    /// <summary>What a handler makes of the change belongs to the same undo step.</summary>
    void ChangeAsUser(string text, int anchor, int focus)
    {
        _userIsChanging = true;
        Change(text, anchor, focus);
        _userIsChanging = false;
    }

    void ForgetHistory()
    {
        _undo.Clear();
        _redo.Clear();
    }

    string Filter(string text)
    {
        var taken = new StringBuilder();
        foreach (var c in text.ReplaceLineEndings(Lines == LineType.Single ? " " : "\n").Replace('\t', ' '))
        {
            // Input methods for Chinese may deliver wide digits.
            if (Kind is InputKind.Digits or InputKind.Phone && char.IsDigit(c)) taken.Append((int)char.GetNumericValue(c));
            else if (Takes(c)) taken.Append(c);
        }

        return taken.ToString();
    }

    /// <summary>Digits aside, which every kind takes.</summary>
    bool Takes(char c) => Kind switch
    {
        InputKind.Text => c == '\n' || !char.IsControl(c),
        InputKind.Word => c != ' ' && !char.IsControl(c),
        InputKind.Phone => c == '+',
        _ => false
    };

    /// <summary>Unfinished text stays as it stands when the user turns to something else.</summary>
    void SettleComposition()
    {
        var unfinished = _composition;
        DropComposition();
        if (unfinished.Length > 0) Replace(_focus, _focus, unfinished);
    }

    void DropComposition()
    {
        if (_composition.Length == 0) return;
        _composition = "";
        WindowInput.EndComposition();
    }
}
