using System.Globalization;
using Lumo.App.Config;

namespace Lumo.Character;

/// <summary>
/// On the root of every part: tells the assembler where it belongs and declares its appearance properties.
/// </summary>
public partial class CharacterAssetInfoBase : Component
{
    public AssetConfig? internalConfig;
    public string? assetKey;
    public AssetTypeKey assetTypeKey;
    public bool useSpringBoneColliders = true;
    public string? defaultParentTranformKey;

    /// <summary>Its skinned meshes are bound to the bones of the body.</summary>
    public bool useRootBone;

    public string rootBoneTransformKey = "root_bone";
    public TransformInfo[] transformInfos = [];
    public SkinnedMeshInfo[] skinnedMeshInfos = [];
    public SpringChain[] springBones = [];

    /// <summary>The slots that it empties when it is put on.</summary>
    public AssetTypeKey[] incompatibleTypes = [];

    public List<AssetConfigInfoEntry> configInfo = [];
    public AssetConfig? defaultConfig;
    public BodyType bodyType;

    /// <summary>The declared properties by id, after <see cref="PrepareConfigInfoDict"/>.</summary>
    public Dictionary<string, List<AssetConfigInfoEntry>> configInfoDict { get; private set; } = [];

    public bool configInfoDictReady { get; private set; }

    /// <summary>The name of the asset that it is a copy of.</summary>
    public string CleanedName => Cleaned(Name);

    public static bool Vector4FromString(string? value, out Vector4 v)
    {
        v = default;
        if (value?.Trim() is not ['(', .. var inner, ')']) return false;
        try
        {
            var (pieces, read) = (inner.Split(','), Vector4.Zero);
            for (var i = 0; i < pieces.Length; i++) read[i] = Number(pieces[i]);
            v = read;
            return true;
        }
        catch (Exception e) when (e is FormatException or ArgumentOutOfRangeException)
        {
            EngineLog.Info(e.Message);
            return false;
        }
    }

    public virtual bool HasConfigEntry(string? key) => FindConfigInfoEntryByKey(key) != null;

    public virtual void RemoveConfigEntry(string? key)
    {
        RemoveLast(configInfo, info => info?.key == key);
        RemoveLast(defaultConfig?.config ?? [], entry => entry?.key == key);
    }

    public AssetConfigInfoEntry? FindConfigInfoEntryByKey(string? key) => configInfo.Find(info => info?.key == key);

    /// <summary>None, not an empty array, when no property has that id.</summary>
    public AssetConfigInfoEntry[]? FindConfigInfoEntriesById(string? id) =>
        configInfo.FindAll(info => info != null && info.id == id) is { Count: > 0 } found ? [.. found] : null;

    public void PrepareConfigInfoDict()
    {
        configInfoDict = configInfo.Where(info => !string.IsNullOrEmpty(info?.id)).GroupBy(info => info.id!)
            .ToDictionary(group => group.Key, group => group.ToList());
        configInfoDictReady = true;
    }

    internal static string Cleaned(string name) => name.Replace("(Clone)", "").Trim();

    /// <summary>The components on it and below it, inactive ones too.</summary>
    internal List<T> Below<T>() where T : class
    {
        var found = new List<T>();
        AllInChildren(found, inactive: true);
        return found;
    }

    static float Number(string? text) => float.Parse(text ?? "", NumberStyles.Float, CultureInfo.InvariantCulture);

    static void RemoveLast<T>(List<T> list, Predicate<T> match)
    {
        if (list.FindLastIndex(match) is >= 0 and var index) list.RemoveAt(index);
    }
}
