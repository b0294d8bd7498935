using System.Text.Json;
using Lumo.App.Data;

namespace Lumo.App.Produce;

/// <summary>A saved combination of motions in the user's list.</summary>
public sealed class CombinationRow
{
    public CombinationRow(CropAnimationData saved)
    {
        (Id, Name) = (saved.combineId, saved.combineName ?? "");
        try
        {
            var data = JsonText.Read<CropClipData>(saved.cropClipData ?? "{}");
            (Length, Clips) = (data?.combineLength ?? "", data?.clipData ?? []);
        }
        catch (JsonException e)
        {
            // It still has a row, so that it can be deleted.
            EngineLog.Warn($"The combination {Id} cannot be read. {e.Message}");
        }
    }

    public long Id { get; }

    public string Name { get; set; }

    /// <summary>As the timeline showed it.</summary>
    public string Length { get; } = "";

    public IReadOnlyList<ClipData> Clips { get; } = [];
}
