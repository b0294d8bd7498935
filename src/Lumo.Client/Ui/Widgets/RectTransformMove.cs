using static Lumo.RectTransformMoveTweenManager;

namespace Lumo;

public enum MoveType { Normal, Inversion, Relative, Custom }

/// <summary>
/// Moves anchored positions. A new move on a rectangle stops the one running on it, whichever mover began that.
/// </summary>
public partial class RectTransformMove
{
    public float animationTime = 0.3f;
    public Ease ease;
    public LoopMode loopType;

    /// <summary>0 plays once.</summary>
    public int loopCount;

    public float delay;
    public MoveType moveType;

    readonly List<TweenBelong> _tweenDic = GetTweenList();

    /// <summary>From this share of a move on, the during callback comes with every frame.</summary>
    public float whatTime { get; private set; } = 0.5f;

    public void SetMoveType(MoveType type) => moveType = type;

    public void SetEase(Ease ease) => this.ease = ease;

    public void SetLoopType(LoopMode mode) => loopType = mode;

    public void SetLoopCount(int count) => loopCount = count;

    public void SetDelay(float seconds) => delay = seconds;

    public void SetAnimationTime(float seconds) => animationTime = seconds;

    public void SetDuringTriggerTime(float time) => whatTime = Maths.Clamp01(time);

    /// <returns>None for a custom move without a start.</returns>
    public Tween? DoMove(RectNode target, Vector2 targetEndPos, Vector2? targetStartPos = null)
    {
        switch (moveType)
        {
            case MoveType.Normal: return NormalMove(target, targetEndPos);
            case MoveType.Inversion: return InversionMove(target, targetEndPos);
            case MoveType.Relative: return RelativeMove(target, targetEndPos);
            case MoveType.Custom when targetStartPos is { } start: return CustomMove(target, start, targetEndPos);
            default:
                EngineLog.Info("未设置一个起始位置");
                return null;
        }
    }

    public Tween NormalMove(RectNode target, Vector2 end)
    {
        KillTheTween(target);

        // Moves on rectangles that were destroyed never complete.
        _tweenDic.RemoveAll(static entry => entry.target == null);

        var (elapsed, seconds) = (0f, animationTime);
        var tween = target.MoveTo(end, seconds).With(ease).Loops(loopCount, loopType).Delay(delay);
        tween.OnStart(() => _startEvent?.Invoke());
        tween.OnStep(() =>
        {
            elapsed += Clock.Delta;
            if (elapsed >= whatTime * seconds) _duringEvent?.Invoke();
        });
        tween.OnDone(() =>
        {
            RemoveTweenList(target, tween);
            _endEvent?.Invoke();
        });
        AddTweenList(target, tween);
        return tween;
    }

    /// <summary>Jumps to <paramref name="end"/> and comes back.</summary>
    public Tween InversionMove(RectNode target, Vector2 end) => NormalMove(target, end).Reversed();

    /// <param name="end">An offset from where the move starts.</param>
    public Tween RelativeMove(RectNode target, Vector2 end) => NormalMove(target, end).Relative();

    public Tween CustomMove(RectNode target, Vector2 start, Vector2 end)
    {
        target.AnchoredPosition = start;
        return NormalMove(target, end);
    }

    /// <summary>Stops the move where it is, without callbacks.</summary>
    public void KillTheTween(Tween? tween)
    {
        tween?.Kill();
        _tweenDic.RemoveAll(entry => entry.theTween == tween);
    }

    public void KillTheTween(RectNode target) =>
        KillTheTween(_tweenDic.Find(entry => entry.target == target)?.theTween);

    public bool ExistTheTween(Tween tween) => _tweenDic.Exists(entry => entry.theTween == tween);

    public bool ExistTheTween(RectNode target) => _tweenDic.Exists(entry => entry.target == target);

    public void AddTweenList(RectNode target, Tween tween) => _tweenDic.Add(new TweenBelong(target, tween));

    public void RemoveTweenList(RectNode target, Tween tween) =>
        _tweenDic.RemoveAll(entry => entry.target == target && entry.theTween == tween);
}
