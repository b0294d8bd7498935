using Lumo;

namespace Tool;

/// <summary>Dresses the toggle beside it with transitions that are chosen for each graphic.</summary>
public class ToggleController : Component
{
    public delegate void ToggleEventHandle();

    public delegate void AnimationEndEvent();

    /// <summary>The toggle itself moves between the two positions.</summary>
    public bool toggleMove;

    public float positionChangeTime;
    public List<TransitionOption> transitionOptions = [];

    readonly RectTransformMove _moveTool = new();
    [Stored] RectNode _onPosition, _offPosition;
    string? _tempText;

    /// <summary>After every change, once the transitions have started.</summary>
    public event ToggleEventHandle? customToggleEvent;

    /// <summary>Once for each transition that ends.</summary>
    public event AnimationEndEvent? animationEndEvent;

    public virtual void ToggleBaseEvent(bool state)
    {
        if (toggleMove) SelfPostionChange(state);
        foreach (var option in transitionOptions) EstimateChange(option, state);
    }

    public virtual void EstimateChange(TransitionOption target, bool state)
    {
        var kinds = target.transitionTypeEnum;
        if (kinds.HasFlag(TransitionTypeEnum.colorChange)) ColorChange(target, state);
        if (kinds.HasFlag(TransitionTypeEnum.scaleChange)) ScaleChange(target, state);
        if (kinds.HasFlag(TransitionTypeEnum.fontSizeChange)) SizeChange(target, state);
        if (kinds.HasFlag(TransitionTypeEnum.fontTypeChange)) FontChange(target, state);
        if (kinds.HasFlag(TransitionTypeEnum.graphicPosChange)) TheGraphicPosChange(target, state);
    }

    public virtual void ColorChange(TransitionOption target, bool state) =>
        target.graphic.ColorTo(state ? target.onColor : target.offColor, target.colorChangeTime).OnDone(ReportEnd);

    public virtual void ScaleChange(TransitionOption target, bool state) =>
        target.graphic.Node.ScaleTo(state ? target.onScale : target.offScale, target.scaleChangeTime).OnDone(ReportEnd);

    public virtual void SizeChange(TransitionOption target, bool state)
    {
        var size = state ? target.onSize : target.offSize;
        if (target.graphic is RichLabel rich)
        {
            rich.FontSizeTo(size, target.SizeChangeTime).OnDone(ReportEnd);
        }
        else if (target.graphic is Label label)
        {
            _tempText ??= label.Text;
            var text = FormattableString.Invariant($"<size={size}>{_tempText}</size>");
            label.TextTo(text, target.SizeChangeTime).OnDone(ReportEnd);
        }
    }

    public virtual void FontChange(TransitionOption target, bool state)
    {
        if (target.graphic is RichLabel rich) rich.Font = state ? target.onFontAsset : target.offFontAsset;
        else if (target.graphic is Label label) label.Font = state ? target.onFont : target.offFont;
    }

    public virtual void TheGraphicPosChange(TransitionOption target, bool state)
    {
        if (!state && !target.enableOffPostion) return;
        _moveTool.animationTime = target.graphicPositionChangeTime;
        if (animationEndEvent != null) _moveTool.Init(new RectTransformMove.EndEvent(ReportEnd));
        var goal = state ? target.graphicOnPosition : target.graphicOffPosition;
        _moveTool.DoMove(target.graphic.Rect, goal.AnchoredPosition);
    }

    public virtual void SelfPostionChange(bool state)
    {
        _moveTool.animationTime = positionChangeTime;
        _moveTool.DoMove(Rect, (state ? _onPosition : _offPosition).AnchoredPosition);
    }

    protected override void OnCreated()
    {
        var toggle = Get<Toggle>()!;
        toggle.Tinted = false;
        toggle.Changed.Add(isOn =>
        {
            ToggleBaseEvent(isOn);
            customToggleEvent?.Invoke();
        });
    }

    void ReportEnd() => animationEndEvent?.Invoke();
}
