/*
 * Holds one shared list that pairs a node with the tween moving it; callers get the live list
 * itself, and a loop reset empties it.
 */
namespace Lumo;

/// <summary>The running moves of all <see cref="RectTransformMove"/>s.</summary>
public static class RectTransformMoveTweenManager
{
    static readonly List<TweenBelong> tweenList = [];

    static RectTransformMoveTweenManager() => Loop.OnReset(tweenList.Clear);

    public static List<TweenBelong> GetTweenList() => tweenList;

    public sealed class TweenBelong(RectNode target, Tween theTween)
    {
        public readonly RectNode target = target;
        public readonly Tween theTween = theTween;
    }
}
