using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>A clip in the editor of a timeline.</summary>
public interface ITimelineClip
{
    AnimClip? aniClip { get; }

    /// <summary>Which part of it plays, and how long.</summary>
    ClipData Trimmed { get; }
}

/// <summary>A saved combination of clips, as a list shows it.</summary>
public interface IClipCombination
{
    /// <summary>Emptied when the avatar goes back to standing and walking.</summary>
    List<AnimClip> m_animationClips { get; }

    /// <summary>Whether it is the one that plays.</summary>
    void SetState(bool playing);
}
