using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>A combination from the user's list, as the own avatar does it. It outlives the list.</summary>
sealed class SavedCombination : IClipCombination
{
    readonly CombinationRow _row;
    readonly MotionClips _clips;

    SavedCombination(CombinationRow row, MotionClips clips, List<ClipData> entries) =>
        (_row, _clips, Entries) = (row, clips, entries);

    public IReadOnlyList<ClipData> Entries { get; }

    /// <summary>The id of the one that plays; -1 for none.</summary>
    public static long Playing => Avatar.OrNull()?.Combination is SavedCombination combination ? combination._row.Id : -1;

    static CharacterAnimationController? Avatar => CharacterAnimationController.Own;

    /// <summary>Motions that there are no more are left out, which the user is told.</summary>
    public static async Task Play(CombinationRow row)
    {
        var (clips, wanted) = (new MotionClips(), true);
        var complete = await UIDialogManager.Instance.WhileLoading(
            clips.Load(row.Clips.Select(NameOf)), null, () => wanted = false);
        if (!wanted)
        {
            clips.Dispose();
            return;
        }

        if (!complete) UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.CropClipCell_GetAnimationClipsAsync_Toast));
        var entries = row.Clips.Where(entry => clips[NameOf(entry)]).ToList();
        if (entries.Count > 0 && Avatar) Avatar.InitCropClipData(new SavedCombination(row, clips, entries));
        else clips.Dispose();
    }

    public AnimClip? ClipOf(ClipData entry) => _clips[NameOf(entry)];

    public void OnEnded() => _clips.Dispose();

    public Task PlayAgain() => Play(_row);

    static string NameOf(ClipData entry) => entry.m_clipName ?? "";
}
