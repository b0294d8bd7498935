using System.Text.Json;
using Lumo.AssetBundles;

namespace Lumo.Character;

/// <summary>
/// The tables of one shape set: keyframes by variable, what each slider drives, and the sliders' ranges.
/// </summary>
public partial class CustomVarData
{
    /// <summary>By their texts: all avatars with the same tables share them.</summary>
    static readonly Dictionary<(string Keyframes, string Mappings, string Limits), Task<Tables>> Known = [];

    Tables _tables = new([], [], []);

    static CustomVarData() => Loop.OnReset(Known.Clear);

    public bool loaded { get; private set; }

    /// <summary>Never fails: <see cref="loaded"/> tells the outcome. The limits may be missing.</summary>
    public async Task LoadDataFromAssetManager(string? dataFileName, string? mappingFileName, string? limitFileName)
    {
        if (string.IsNullOrEmpty(dataFileName) || string.IsNullOrEmpty(mappingFileName)) return;

        var keyframes = await AssetManager.Instance.LoadText(dataFileName);
        var mappings = await AssetManager.Instance.LoadText(mappingFileName);
        var limits = string.IsNullOrEmpty(limitFileName) ? null : await AssetManager.Instance.LoadText(limitFileName);
        if (keyframes == null || mappings == null)
        {
            EngineLog.Error($"CustomVarData load failed：{dataFileName}, {mappingFileName}");
            return;
        }

        loaded = false;
        try
        {
            _tables = await ReadOnce((keyframes, mappings, limits ?? "[]"));
            loaded = true;
        }
        catch (JsonException fault)
        {
            EngineLog.Warn($"{fault.Message},StackTrace:{fault.StackTrace}");
        }
    }

    /// <summary>For authors: keyframes and mappings from the resource folder. The limits stay.</summary>
    public void LoadDataFromResources(string? dataFileName, string? mappingFileName)
    {
        if (string.IsNullOrEmpty(dataFileName) || string.IsNullOrEmpty(mappingFileName)) return;

        var (keyframes, mappings) = (Assets.Load<TextAsset>(dataFileName), Assets.Load<TextAsset>(mappingFileName));
        if (keyframes == null || mappings == null)
        {
            EngineLog.Error("CustomVarData load failed");
            return;
        }

        loaded = false;
        try
        {
            _tables = Read(keyframes.Text, mappings.Text, "[]") with { Limits = _tables.Limits };
            loaded = true;
        }
        catch (JsonException fault)
        {
            EngineLog.Warn(fault.Message);
        }
    }

    /// <summary>
    /// Replaces those of the three vectors (position, rotation, scale) that the slider drives in the variable.
    /// Outside 0 to 1, position and scale go on along the last segment while the rotation stops.
    /// </summary>
    public void ApplyRateForDataValue(int controlIndex, string varName, float rate, Vector3[]? value)
    {
        if (value is not { Length: 3 } || controlIndex < 0) return;
        if (GetCustomVarDataEntry(varName) is not { } entry)
        {
            EngineLog.Info("key not contained in data: " + varName);
            return;
        }

        if (LastMapping(controlIndex, varName) is not { } mapping || entry.data is not { Count: > 0 } keys) return;

        var (from, to, share) = Segment(keys, rate);
        if (mapping.UsesVector(0)) value[0] = from.pos + (to.pos - from.pos) * share;
        if (mapping.UsesVector(2)) value[2] = from.scale + (to.scale - from.scale) * share;
        if (!mapping.UsesVector(1)) return;
        for (var axis = 0; axis < 3; axis++) value[1][axis] = Maths.LerpAngle(from.rot[axis], to.rot[axis], share);
    }

    /// <summary>A new array, in the order of the file; none when the slider drives nothing.</summary>
    public ControlMapping[]? GetMappingForControlIndex(int controlIndex) =>
        _tables.Mappings.GetValueOrDefault(controlIndex)?.ToArray();

    public CustomVarDataEntry? GetCustomVarDataEntry(string? key) => _tables.Keyframes.GetValueOrDefault(key ?? "");

    /// <summary>Parameters beyond the listed limits get 0 to 1; without any limits all stay as they are.</summary>
    public void ApplyLimitToParameter(CharacterCustomizeParameter[]? parameters)
    {
        var limits = _tables.Limits;
        if (parameters == null || limits.Count == 0) return;

        foreach (var (i, parameter) in parameters.Index())
            (parameter.min, parameter.max) = i < limits.Count ? (limits[i].min, limits[i].max) : (0, 1);
    }

    /// <summary>The entries of a keyframe file; the first of a name wins.</summary>
    internal static List<CustomVarDataEntry> ReadEntries(string text) =>
        [.. ReadList<CustomVarDataEntry>(text).DistinctBy(entry => entry.name ?? "")];

    static List<T> ReadList<T>(string text) where T : class =>
        JsonText.Read<List<T>>(text) is { } list && !list.Contains(null!)
            ? list
            : throw new JsonException("A table holds null.");

    static (CustomVarDataVectors From, CustomVarDataVectors To, float Share) Segment(
        List<CustomVarDataVectors> keys, float rate)
    {
        if (rate == 1 || keys.Count == 1) return (keys[^1], keys[^1], 0);

        var place = (keys.Count - 1) * rate;
        var first = Math.Clamp((int)MathF.Floor(place), 0, keys.Count - 2);
        return (keys[first], keys[first + 1], place - first);
    }

    ControlMapping? LastMapping(int controlIndex, string varName)
    {
        if (!_tables.Mappings.TryGetValue(controlIndex, out var mappings)) return null;
        for (var i = mappings.Length - 1; i >= 0; i--)
        {
            if (mappings[i].varName == varName) return mappings[i];
        }

        return null;
    }

    static Task<Tables> ReadOnce((string Keyframes, string Mappings, string Limits) texts) =>
        Known.TryGetValue(texts, out var known)
            ? known : Known[texts] = Wait.OnWorker(() => Read(texts.Keyframes, texts.Mappings, texts.Limits));

    /// <summary>Any thread.</summary>
    static Tables Read(string keyframes, string mappings, string limits) => new(
        ReadEntries(keyframes).ToDictionary(entry => entry.name ?? ""),
        ReadList<ControlMapping>(mappings).GroupBy(mapping => mapping.controlIndex)
            .ToDictionary(control => control.Key, control => control.ToArray()),
        ReadList<VarLimit>(limits));

    /// <summary>The keyframes of one source variable, evenly spread over the slider values 0 to 1.</summary>
    public class CustomVarDataEntry
    {
        public string name = "";
        public List<CustomVarDataVectors> data = [];
    }

    public class CustomVarDataVectors
    {
        public Vector3 pos, rot, scale;
    }

    /// <summary>Which components of one source variable a slider drives.</summary>
    public class ControlMapping
    {
        public int controlIndex;

        /// <summary>Position x, y, z, rotation x, y, z, scale x, y, z.</summary>
        public bool[]? usage = new bool[9];

        public string varName = "";

        internal bool Uses(int flag) => flag < usage?.Length && usage[flag];

        internal bool UsesVector(int vector) => Uses(vector * 3) || Uses(vector * 3 + 1) || Uses(vector * 3 + 2);
    }

    public class VarLimit
    {
        public float min, max;
    }

    sealed record Tables(
        Dictionary<string, CustomVarDataEntry> Keyframes, Dictionary<int, ControlMapping[]> Mappings,
        List<VarLimit> Limits);
}
