using static Lumo.Character.CustomVarData;

namespace Lumo.Character;

/// <summary>
/// For authors, beside a <see cref="CharacterBodyCustomize"/>: scales one keyframe table of that body in place. The
/// change shows when a slider that uses the table moves.
/// </summary>
public class CustomVarDataBodyEditor : Component
{
    public string keyName = "";
    public float scale = 1;
    public int controlIndex;

    float _lastScale = 1;
    CustomVarDataEntry? _currentEntry;
    List<CustomVarDataVectors> _original = [];

    CustomVarData? Tables => Get<CharacterBodyCustomize>().OrNull()?.GetShapeParameters()?.GetCustomVarData();

    /// <summary>Begins to edit the table of <see cref="keyName"/>.</summary>
    public void SetEntry()
    {
        if (string.IsNullOrEmpty(keyName))
        {
            EngineLog.Info("Key is empty", this);
            return;
        }

        if (Tables is not { } tables) return;
        if (tables.GetCustomVarDataEntry(keyName) is { } entry) (_currentEntry, _original) = (entry, entry.data);
        else EngineLog.Warn($"Key for VarDataEntry \"{keyName}\" not found", this);
    }

    public void Reset() => _currentEntry?.data = _original;

    public void GetControlIndexMapping()
    {
        if (Tables?.GetMappingForControlIndex(controlIndex) is { } mappings)
            EngineLog.Info(string.Concat(mappings.Select(mapping => mapping.varName + " ")), this);
    }

    public void PrintCurrentVarData()
    {
        if (_currentEntry != null) EngineLog.Info(JsonText.Write(_currentEntry, JsonForm.Objects), this);
    }

    protected override void OnFrame()
    {
        if (_currentEntry == null || scale == _lastScale) return;

        _lastScale = scale;
        _currentEntry.data = _original.ConvertAll(key =>
            new CustomVarDataVectors { pos = key.pos * scale, rot = key.rot * scale, scale = key.scale * scale });
    }
}
