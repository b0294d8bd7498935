using System.Collections;
using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>
/// Plays trimmed clips one after the other: a saved combination over and over, a timeline once. Its last clip goes on.
/// </summary>
sealed class ClipSequence(CharacterAnimationController avatar)
{
    const float Fade = 0.05f, ShortFade = 0.01f;

    IReadOnlyList<ITimelineClip> _timeline = [];
    Routine? _routine;
    int _index = -1;
    bool _isFirst;

    /// <summary>Neither before the first clip nor after the last one of a timeline.</summary>
    public bool IsUnderWay => _routine != null && _index >= 0;

    /// <summary>The time of the present clip stands still.</summary>
    public bool Paused { get; set; }

    /// <summary>None while a combination is not what plays.</summary>
    public IClipCombination? Combination
    {
        get;
        private set
        {
            var before = field;
            field = value;
            if (before != value) before?.OnEnded();
        }
    }

    public void Play(IClipCombination combination)
    {
        Combination = combination;
        PlayCombination();
    }

    public void PlayCombination()
    {
        (_index, _isFirst) = (0, true);
        Run();
    }

    public void Play(IReadOnlyList<ITimelineClip> timeline, int from)
    {
        (Combination, _timeline, _index, _isFirst) = (null, timeline, from, true);
        Run();
    }

    public void Stop()
    {
        _routine?.Stop();
        (_routine, Combination, _index, _isFirst, Paused) = (null, null, -1, false, false);
    }

    void Run()
    {
        _routine?.Stop();
        Paused = false;
        avatar.animator.Tick(0);
        _routine = avatar.Run(Steps());
    }

    IEnumerator Steps()
    {
        while (_index >= 0)
        {
            var clip = Combination?.Entries[_index] ?? _timeline[_index].Trimmed;
            Show(clip);
            var time = 0f;
            do
            {
                if (avatar.IsMoveCharactor) yield return null;
                do yield return null;
                while (Paused);
                time += Clock.Delta;
            }
            while (time < clip.m_cropClipRemainTime);

            _isFirst = false;
            _index++;
            if (Combination == null && _index >= _timeline.Count) _index = -1;
            if (Combination == null || _index < Combination.Entries.Count) continue;
            (_index, _isFirst) = (0, true);
            avatar.animator.Tick(0);
        }
    }

    /// <summary>Neighbours play in different states, so that one can fade into the other.</summary>
    void Show(ClipData entry)
    {
        var slot = entry.m_clipIndex % 2 == 0 ? "Clip2" : "Clip3";
        var clip = Combination != null ? Combination.ClipOf(entry) : _timeline[_index].aniClip;
        var fade = !_isFirst ? Fade : Combination != null ? 0 : FirstFade(entry);
        avatar.PlayAnimator(slot, clip, fade, layer: -1, entry.m_clipLowCropValue);
    }

    /// <summary>A clip that is trimmed to next to nothing has no time for a fade.</summary>
    static float FirstFade(ClipData entry) => (entry.m_clipHightCropValue - entry.m_clipLowCropValue) switch
    {
        >= Fade => Fade,
        > ShortFade => ShortFade,
        _ => 0,
    };
}
