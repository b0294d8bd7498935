using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>A clip in the editor of a timeline.</summary>
public interface ITimelineClip
{
    AnimClip? aniClip { get; }

    /// <summary>Which part of it plays, and how long.</summary>
    ClipData Trimmed { get; }
}

/// <summary>
/// Clips that an avatar does one after the other, again and again, until something else is asked for.
/// </summary>
public interface IClipCombination
{
    /// <summary>At least one.</summary>
    IReadOnlyList<ClipData> Entries { get; }

    AnimClip? ClipOf(ClipData entry);

    /// <summary>The avatar does something else now, and needs the clips no more.</summary>
    void OnEnded();

    /// <summary>Has the own avatar do it once more after its end.</summary>
    Task PlayAgain();
}
