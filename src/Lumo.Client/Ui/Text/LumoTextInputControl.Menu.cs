/*
 * Decides when the edit menu of a field appears, which buttons it offers and where it stands.
 * Releasing the pointer leads to ShowTextPopupMenu, which creates the menu on first use, keeps it
 * in _menu and hands TextEditMenu two boxes in the menu's own space: the lines to stand beside and
 * the area to stay in. The button handlers then work on the selection, which is read afresh from
 * inputField each time.
 */
using Lumo.App.Panel;

namespace Lumo.App.UI;

// The edit menu: on a selection, a long press or the right mouse button.
public partial class LumoTextInputControl
{
    const string MenuTemplate = "UIItems/TextEditMenu";
    const float LongPress = 0.4f;

    public bool disablePopup;
    public float popupRightMostDistanceMin = 20, popupTopMostDistanceMin = 20;

    TextEditMenu? _menu;
    double _pointerDownStartTime;

    /// <summary>Also while it fades out.</summary>
    public bool popupShowed => _menu != null && _menu.Object.Active;

    /// <summary>
    /// The anchor may lie behind the focus, as after a selection made backwards: anchor 7 and focus
    /// 3 give 3 to 7.
    /// </summary>
    int selectionStartIndex => Math.Min(inputField.SelectionAnchor, inputField.SelectionFocus);

    int selectionEndIndex => Math.Max(inputField.SelectionAnchor, inputField.SelectionFocus);

    string selectionContent => inputField.Text[selectionStartIndex..selectionEndIndex];

    public virtual void OnPointerDown(PointerEvent eventData)
    {
        _pointerDownStartTime = Clock.Real;
        HideTextPopupMenu();
    }

    public virtual void OnPointerUp(PointerEvent eventData)
    {
        // A drag is no long press however long it lasts, but it still brings the menu if it leaves
        // a selection.
        var held = !eventData.Dragging && Clock.Real - _pointerDownStartTime > LongPress;
        if (inputField.Editing && (held || selectionContent.Length > 0)) ShowTextPopupMenu();
    }

    public void ShowTextPopupMenu()
    {
        if (!disablePopup && _menu == null) _menu = CreateMenu();
        // A menu that could not be created switches the popup off for good, so later presses do
        // not try to load it again.
        disablePopup |= _menu == null;
        if (disablePopup) return;

        inputField.KeepKeyboard = true;
        var hasSelection = selectionContent.Length > 0;
        _menu!.cutButton.Object.Active = _menu.copyButton.Object.Active = hasSelection;
        _menu.pasteButton.Object.Active = Clipboard.HasText;
        _menu.selectAllButton.Object.Active = inputField.Text.Length > 0;
        _menu.returnButton.Object.Active = inputField.Lines == LineType.MultiNewLine;
        _menu.ShowAt(VisibleSelection(_menu.Rect), AllowedArea(_menu.Rect));
    }

    public void HideTextPopupMenu() => _menu.OrNull()?.Hide();

    public void OnCutButtonClick()
    {
        Clipboard.Text = selectionContent;
        RemoveSelection();
    }

    public void OnCopyButtonClick()
    {
        Clipboard.Text = selectionContent;
        inputField.Activate();
        ResetSelection();
    }

    public void OnPasteButtonClick()
    {
        // A field that takes no new lines gets the text with its line breaks removed, so "a", a
        // break and "b" arrive as "ab".
        var text = inputField.Lines == LineType.MultiNewLine ? Clipboard.Text : Clipboard.Text.ReplaceLineEndings("");
        if (text.Length > 0) inputField.Insert(text);
        HideTextPopupMenu();
        inputField.Activate();
    }

    public void OnSelectAllButtonClick()
    {
        inputField.Activate();
        if (inputField.Text.Length == 0) return;
        (inputField.SelectionFocus, inputField.SelectionAnchor) = (0, inputField.Text.Length);
        // The menu is placed by the caret boxes at both ends of the selection, so the rebuild
        // comes before it is shown.
        inputField.RebuildNow();
        ShowTextPopupMenu();
    }

    public void OnReturnButtonClick() => Type("\n");

    /// <summary>Leaves the caret at the selection's end.</summary>
    public void ResetSelection() => inputField.SelectionAnchor = inputField.SelectionFocus = selectionEndIndex;

    /// <summary>
    /// Inserting nothing relies on Insert replacing the selected text.
    /// </summary>
    public void RemoveSelection() => Type("");

    void Type(string text)
    {
        inputField.Activate();
        inputField.Insert(text);
    }

    /// <summary>It lies over the whole panel or dialog, outside of whatever clips the field.</summary>
    TextEditMenu? CreateMenu()
    {
        var holder = InParents<BasePanel>().OrNull<Component>() ?? InParents<Canvas>();
        var template = Assets.Load<TextEditMenu>(MenuTemplate);
        if (holder == null || template == null) return null;

        // The copy hangs under the panel or canvas and not under the field, so it does not go away
        // with the field; OnDestroyed destroys it.
        var menu = Copy(template, holder.Node);
        menu.cutButton.Clicked.Add(OnCutButtonClick);
        menu.copyButton.Clicked.Add(OnCopyButtonClick);
        menu.pasteButton.Clicked.Add(OnPasteButtonClick);
        menu.selectAllButton.Clicked.Add(OnSelectAllButtonClick);
        menu.returnButton.Clicked.Add(OnReturnButtonClick);
        return menu;
    }

    /// <summary>The visible lines of the selection or the caret, from where it begins.</summary>
    RectF VisibleSelection(RectNode space)
    {
        var first = Carry(inputField.CaretAt(selectionStartIndex), _textComponent.Rect, space);
        var last = Carry(inputField.CaretAt(selectionEndIndex), _textComponent.Rect, space);
        var view = Carry(inputField.Viewport.Area, inputField.Viewport, space);
        // A selection within one line starts at its first caret, kept inside the view. One over
        // several lines starts at the view's left edge, where the later lines begin.
        var left = first.Y == last.Y ? Math.Clamp(first.X, view.X, view.X + view.Width) : view.X;
        var bottom = MathF.Max(last.Y, view.Y);
        return new RectF(left, bottom, 0, MathF.Min(first.Y + first.Height, view.Y + view.Height) - bottom);
    }

    RectF AllowedArea(RectNode space)
    {
        var (canvas, front) = (InParents<Canvas>()!.Rect, InParents<FrontLayout>());
        var area = Carry(canvas.Area, canvas, space);
        // The bars of the screen count only where a FrontLayout above the field has the matching
        // control flag set; the minimum distance to the top applies either way.
        var top = popupTopMostDistanceMin + (front && front.controlTop ? UIPanelManager.statusBarHeight : 0);
        var bottom = front && front.controlBottom ? UIPanelManager.bottomBarHeight : 0;
        return new RectF(area.X, area.Y + bottom, area.Width - popupRightMostDistanceMin, area.Height - top - bottom);
    }

    /// <summary>
    /// Two opposite corners go through world space, which takes account of different scales. That
    /// is enough as long as neither node is rotated against the other.
    /// </summary>
    static RectF Carry(RectF box, RectNode from, RectNode to)
    {
        var min = to.PointToLocal(from.PointToWorld(new Vector3(box.X, box.Y, 0)));
        var max = to.PointToLocal(from.PointToWorld(new Vector3(box.X + box.Width, box.Y + box.Height, 0)));
        return new RectF(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }
}
