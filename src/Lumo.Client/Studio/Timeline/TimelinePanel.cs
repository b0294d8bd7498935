using Lumo.App.Panel;

namespace Lumo.App.Produce;

/// <summary>
/// The strip of motions, which moves under a playhead that stands still. Places are counted from its beginning, in
/// units of the screen.
/// </summary>
public class TimelinePanel : Component
{
    /// <summary>A playhead at the end of a motion still shows that one, and not the next.</summary>
    const float JustBefore = 1;

    public ScrollArea scrollRectTimeLine;
    public RectNode transContent, rulerPool;
    public ActionCell clipTemplate;
    public RectNode rulerTemplate;

    /// <summary>Trims the selected motion. It lies over the strip and is as wide as the whole motion.</summary>
    public RangeSlider crop;

    readonly List<ActionCell> _clips = [];

    public IReadOnlyList<ActionCell> Clips => _clips;

    public ActionCell? Selected { get; private set; }

    /// <summary>The user has tapped a motion.</summary>
    public Action<ActionCell>? Tapped { get; set; }

    /// <summary>The selected motion has been trimmed.</summary>
    public Action? Trimmed { get; set; }

    public float Length => _clips.Sum(clip => clip.Width);

    public bool IsDragged => scrollRectTimeLine.Dragging;

    public float Playhead
    {
        get => Math.Clamp(-transContent.AnchoredPosition.X, 0, Length);
        set
        {
            scrollRectTimeLine.Stop();
            transContent.AnchoredPosition = transContent.AnchoredPosition with { X = -value };
        }
    }

    public ActionCell Add(string title, string asset, AnimClip motion)
    {
        var clip = Copy(clipTemplate, transContent);
        clip.InitData(title, asset, motion);
        clip.btnClick.Clicked.Add(() => Tapped?.Invoke(clip));
        _clips.Add(clip);
        Arrange();
        return clip;
    }

    public void Remove(ActionCell clip)
    {
        if (clip == Selected) SetAnimationClipPosition(null);
        _clips.Remove(clip);
        Destroy(clip.Object);
        Arrange();
    }

    /// <summary>Changes places with a neighbour, if there is one.</summary>
    public void Move(ActionCell clip, int by)
    {
        var to = clip.Index + by;
        if (to < 0 || to >= _clips.Count) return;
        (_clips[clip.Index], _clips[to]) = (_clips[to], clip);
        Arrange();
        ShowCrop();
        Playhead = StartOf(clip);
    }

    /// <summary>The playhead goes to the nearer end of the motion, unless it stands in it.</summary>
    public void SetAnimationClipPosition(ActionCell? clip)
    {
        Selected = clip;
        ShowCrop();
        if (!clip || _clips.Count == 0) return;
        var under = At(Playhead).Clip.Index;
        if (under < clip.Index) Playhead = StartOf(clip);
        else if (under > clip.Index) Playhead = EndOf(clip);
    }

    /// <summary>The motion at a place, and how far into its kept part that is. There must be one.</summary>
    public (ActionCell Clip, float Into) At(float place)
    {
        foreach (var clip in _clips)
        {
            if (place < clip.Width) return (clip, place);
            place -= clip.Width;
        }

        return (_clips[^1], _clips[^1].Width);
    }

    protected override void OnCreated()
    {
        crop.Get<Button>()!.Clicked.Add(() => Tapped?.Invoke(Selected!));
        crop.m_OnHandleUp.Add(Trim);
    }

    float StartOf(ActionCell clip) => _clips.Take(clip.Index).Sum(before => before.Width);

    float EndOf(ActionCell clip) => StartOf(clip) + clip.Width - JustBefore;

    void Arrange()
    {
        foreach (var (index, clip) in _clips.Index())
        {
            clip.Index = index;
            clip.Node.SiblingIndex = rulerPool.SiblingIndex + 1 + index;
        }

        while (rulerPool.Count < Length / ActionCell.Unit) Copy(rulerTemplate, rulerPool);
        for (var i = 0; i < rulerPool.Count; i++) rulerPool.Child(i).Object.Active = i < Length / ActionCell.Unit;
        Ui.Rebuild(transContent);
    }

    void ShowCrop()
    {
        foreach (var clip in _clips)
            clip.txtClipName.Color = clip == Selected ? BaseDialog.HighlightColor : BaseDialog.CaptionColor;
        crop.Object.Active = Selected;
        if (!Selected) return;
        var (low, high) = Selected.Kept;
        var begin = rulerPool.AnchoredPosition.X + StartOf(Selected) - low * Selected.FullWidth;
        crop.Rect.AnchoredPosition = crop.Rect.AnchoredPosition with { X = begin };
        crop.Rect.SizeDelta = crop.Rect.SizeDelta with { X = Selected.FullWidth };
        crop.m_MinLimitValue = Selected.ShortestShare;
        crop.Set(low, high);
    }

    void Trim()
    {
        if (!Selected || Selected.Kept == (crop.LowValue, crop.HighValue)) return;
        Selected.Kept = (crop.LowValue, crop.HighValue);
        Arrange();
        ShowCrop();
        Playhead = crop.Moves == RangeSlider.Moved.High ? EndOf(Selected) : StartOf(Selected);
        Trimmed?.Invoke();
    }
}
