/*
 * Turns the end of a drag, or a toggle being switched on, into an animated move of the content to
 * the recorded start of a section. OnStarted records the positions and hooks the pointer events;
 * BeginDrag, Drag and EndDrag then sum up the movement and choose an index. With openToggle off,
 * EndDrag calls ToggleEvent itself; with it on, EndDrag only flips a toggle, whose Changed handler
 * calls ToggleEvent. moveList, _listStartPos and controlToggle are matched by index, so their
 * orders must agree.
 */
using Lumo.App;

namespace Lumo;

/// <summary>
/// Snaps a scroll area to one of its sections after a drag. A strip of toggles may show and choose the section.
/// </summary>
public class ScrollRectListMove : Component
{
    public delegate void ToggleOpenStateChangeEvent();

    public ScrollArea scrollRect;
    public UI_Event uiEvent;
    public List<RectNode> moveList = [];
    public int defaultIndex, currentIndex;
    public float animationTime = 0.3f;
    public float delay;
    public Ease ease;

    /// <summary>The strip is shown and makes the snaps.</summary>
    public bool openToggle;

    /// <summary>One for each section, in their order.</summary>
    public List<Toggle> controlToggle = [];

    public List<ToggleRelative> toggleRelatives = [];
    public ToggleGroup? toggleGroup;

    /// <summary>Where the sections lay in the content when they joined.</summary>
    readonly List<Vector2> _listStartPos = [];

    readonly RectTransformMove _rectTransformMove = new();
    readonly HashSet<Toggle> _listenedTo = [];
    float _dragDeltaAmount;

    /// <summary>Where the view is among the sections, for an area that scrolls both ways.</summary>
    Vector2 _freeMovePos;

    public event ToggleOpenStateChangeEvent? toggleOpenStateChangeEvent;

    public void AddMoveList(RectNode rectTransform)
    {
        rectTransform.SetParent(scrollRect.Content, keepWorld: false);
        moveList.Add(rectTransform);
        // Measures only the newcomer. Sections added before the start are measured again there, as
        // RecordAll clears the list first.
        Record(rectTransform);
    }

    /// <summary>Also destroys the section.</summary>
    public void RemoveMoveList(RectNode rectTransform)
    {
        var index = moveList.IndexOf(rectTransform);
        // Comes before the index check, so a section that was not in the list is destroyed too.
        DestroyNow(rectTransform.Object);
        if (index < 0) return;

        // The sections behind it move up.
        moveList.RemoveAt(index);
        RecordAll();
    }

    public void AddToggle(Toggle toggle, ToggleRelative toggleRelative)
    {
        controlToggle.Add(toggle);
        // True just for the toggle that lands at defaultIndex: with 2, the third one added. A new
        // toggle has no handler yet at this point, so switching it on starts no move.
        if (controlToggle.Count == defaultIndex + 1) toggle.IsOn = true;
        // The link must be in the list before the registration, which looks it up and does nothing
        // without it.
        SetRelative(toggleRelative);
        RegisterToggleEvent(toggle);
        toggle.Group = toggleGroup;
    }

    /// <summary>Also destroys the toggle component.</summary>
    public void RemoveToggle(Toggle toggle, ToggleRelative toggleRelative)
    {
        controlToggle.Remove(toggle);
        _listenedTo.Remove(toggle);
        RemoveRelative(toggleRelative);
        DestroyNow(toggle);
    }

    public void SetRelative(ToggleRelative toggleRelative) => toggleRelatives.Add(toggleRelative);

    public void RemoveRelative(ToggleRelative toggleRelative) => toggleRelatives.Remove(toggleRelative);

    /// <summary>The links stay.</summary>
    public void ClearToggles() => controlToggle.Clear();

    /// <summary>Switches on the toggle of the default section.</summary>
    public void InitToggle()
    {
        var section = moveList.ElementAtOrDefault(defaultIndex);
        var toggle = toggleRelatives.Find(link => link.target == section)?.toggle;
        // An index out of range gives a null section, which could still match a link without a
        // target; the section check stops that.
        if (section != null && toggle != null) toggle.IsOn = true;
    }

    public void SetToggleOpenState(bool state)
    {
        if (state == openToggle) return;
        openToggle = state;
        toggleOpenStateChangeEvent?.Invoke();
        DisplayUI();
    }

    /// <summary>
    /// Sets both copies, because OnStarted overwrites the mover's time with the field, and later
    /// only the mover's time is used.
    /// </summary>
    public void SetMoveSpeed(float time) => animationTime = _rectTransformMove.animationTime = time;

    /// <summary>Moves the content so that this section stands in view.</summary>
    public void ToggleEvent(RectNode target, int index)
    {
        // Also catches the -1 that IndexOf gives for a section no longer in the list.
        if (index < 0 || index >= _listStartPos.Count) return;
        (currentIndex, _freeMovePos) = (index, _listStartPos[index]);

        // Left to glide, the area would pull against the snap.
        scrollRect.Stop();
        // The content moves against the section's offset: a section at (0, -600) comes into view
        // with the content at (0, 600).
        _rectTransformMove.DoMove(target, -_listStartPos[index]);
    }

    protected override void OnStarted()
    {
        if (scrollRect == null) return;
        (_rectTransformMove.animationTime, _rectTransformMove.ease, _rectTransformMove.delay) =
            (animationTime, ease, delay);
        // Must run before the default position is read and before a toggle is switched on, since
        // ToggleEvent ignores an index without a recorded position.
        RecordAll();
        (currentIndex, _freeMovePos) = (defaultIndex, _listStartPos.ElementAtOrDefault(defaultIndex));
        if (uiEvent != null)
        {
            uiEvent.beginDrag_event += BeginDrag;
            uiEvent.drag_event += Drag;
            uiEvent.endDrag_event += EndDrag;
        }
        if (openToggle)
        {
            SetToggleGroup();
            // The handlers go on before InitToggle, so that switching on the default toggle can
            // also move to its section.
            InitToggleRelative();
            InitToggle();
        }
        DisplayUI();
    }

    void RecordAll()
    {
        _listStartPos.Clear();
        moveList.ForEach(Record);
    }

    void Record(RectNode section)
    {
        // The same pivot for all sections makes their positions comparable whatever their sizes.
        // The rebuild has to follow it and precede the reading, so that the recorded position is
        // the laid-out one.
        section.Pivot = Vector2.UnitY;
        Ui.Rebuild(scrollRect.Content);
        _listStartPos.Add(new Vector2(section.LocalPosition.X, section.LocalPosition.Y));
    }

    void SetToggleGroup()
    {
        foreach (var toggle in controlToggle)
        {
            if (toggle == null)
            {
                EngineLog.Info("请检查controlToggle是否设置");
                return;
            }
            toggle.Group = toggleGroup;
        }
    }

    void InitToggleRelative()
    {
        // Links that were set beforehand win. Otherwise toggles and sections are paired by
        // position, and unequal counts link nothing.
        if (toggleRelatives.Count == 0 && controlToggle.Count > 0)
        {
            if (controlToggle.Count != moveList.Count) EngineLog.Error("toggleList与MoveList数目未对应上", this);
            else toggleRelatives.AddRange(
                controlToggle.Zip(moveList, (toggle, section) => new ToggleRelative(toggle, section)));
        }
        foreach (var link in toggleRelatives) RegisterToggleEvent(link.toggle);
    }

    void RegisterToggleEvent(Toggle toggle)
    {
        var link = toggleRelatives.Find(link => link.toggle == toggle);
        // Add returns false for a toggle already in the set, so one that passes through both
        // AddToggle and OnStarted gets a single handler.
        if (toggle == null || link == null || !_listenedTo.Add(toggle)) return;
        toggle.Changed.Add(on =>
        {
            if (!on) return;
            _rectTransformMove.KillTheTween(scrollRect.Content);
            // The index is looked up at each change, because removing a section shifts those
            // behind it.
            ToggleEvent(scrollRect.Content, moveList.IndexOf(link.target));
        });
    }

    void DisplayUI()
    {
        if (toggleGroup != null) toggleGroup.Object.Active = openToggle;
    }

    void BeginDrag(PointerEvent e)
    {
        _dragDeltaAmount = 0;
        // A snap still running would go on moving the content under the finger.
        _rectTransformMove.KillTheTween(scrollRect.Content);
    }

    void Drag(PointerEvent e)
    {
        // The view moves against the finger: from (0, 0), a drag by (-350, 0) gives (350, 0),
        // which is nearer to a section at x = 600 than to one at 0.
        if (scrollRect.Horizontal && scrollRect.Vertical) _freeMovePos -= e.Delta;
        else if (scrollRect.Horizontal) _dragDeltaAmount += e.Delta.X;
        else if (scrollRect.Vertical) _dragDeltaAmount += e.Delta.Y;
    }

    void EndDrag(PointerEvent e)
    {
        // Without sections the clamp in CaculateMoveIndex would get an upper bound of -1 and
        // throw.
        if (_listStartPos.Count == 0) return;
        var index = CaculateMoveIndex();
        if (!openToggle)
        {
            ToggleEvent(scrollRect.Content, index);
        }
        else if (index < controlToggle.Count && controlToggle[index] != null)
        {
            // Off first, so that a short drag also snaps back to the same section.
            controlToggle[index].IsOn = false;
            controlToggle[index].IsOn = true;
        }
    }

    int CaculateMoveIndex()
    {
        var page = scrollRect.Rect.Area.Size;
        var index = (scrollRect.Horizontal, scrollRect.Vertical) switch
        {
            (true, true) => _listStartPos.Index().MinBy(place => Vector2.Distance(place.Item, _freeMovePos)).Index,
            (true, false) => currentIndex - Pages(page.X),
            (false, true) => currentIndex + Pages(page.Y),
            _ => 0
        };
        return Math.Clamp(index, 0, _listStartPos.Count - 1);

        // Rounds to the nearest whole page. With a page 400 wide, a drag of -250 gives
        // ceil(-1.125) = -1, and subtracting that leads to the next section; a drag of 150 gives 0
        // and snaps back.
        int Pages(float length) => (int)MathF.Ceiling(_dragDeltaAmount / length - 0.5f);
    }

    /// <summary>Links a toggle to its section.</summary>
    public class ToggleRelative(Toggle toggle, RectNode target)
    {
        public Toggle toggle = toggle;
        public RectNode target = target;

        /// <summary>For templates.</summary>
        public ToggleRelative() : this(null!, null!)
        {
        }
    }
}
