using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

/// <summary>
/// Turns a <see cref="CharacterConfig"/> into an avatar made of parts from the bundles, and mirrors every later change
/// into that record. While a load runs, the tables are partly filled.
/// </summary>
public partial class CharacterAssetController : Component
{
    public const string configFile = "LuMo_Pinch.txt";

    /// <summary>The children of the avatar that clothes hang under; every load makes them anew.</summary>
    public static readonly string[] baseCharRootTransforms =
    [
        "root_bra", "root_clothes_bottom", "root_clothes_top", "root_gloves", "root_pantyhose", "root_shoes",
        "root_shorts", "root_socks", "root_coat", "root_ext_acc",
    ];

    /// <summary>The rigid meshes of all parts.</summary>
    public readonly List<MeshRenderer> meshRenderers = [];

    /// <summary>Every node below the body's root, and the bones that clothes add.</summary>
    public readonly Dictionary<string, Node> bodyBoneMap = [];

    /// <summary>What parts can hang on: the roots, the body's attachment nodes, and what parts declare.</summary>
    public readonly Dictionary<string, Node?> transformInfoTable = [];

    /// <summary>By the part's key, "." and the mesh's key.</summary>
    public readonly Dictionary<string, SkinRenderer?> skinnedMeshInfoTable = [];

    /// <summary>Body and head are in it too.</summary>
    public readonly Dictionary<AssetTypeKey, CharacterAssetInfoBase> singleUseAssets = [];

    public readonly List<CharacterAssetInfoBase> accessoriesAssets = [];
    public readonly List<SpringCollider> springBoneColliders = [], clothColliders = [];
    public readonly List<ClothSheet> clothSimulations = [];

    /// <summary>There are changes that are not saved. Editors set it after theirs.</summary>
    public bool configChanged;

    IAvatarFrame? _characterController;

    /// <summary>A load has built a new body and head; what was bound to the old ones must be bound again.</summary>
    public event Action? Assembled;

    public enum CharacterLoadStatus { Unknown, Success, Failed, Loading }

    public Animator? animator { get; private set; }

    public CharacterBodyAssetInfo? bodyAssetInfo { get; private set; }

    public CharacterHeadAssetInfo? headAssetInfo { get; private set; }

    public CharacterShoeAssetInfo? shoeAssetInfo { get; private set; }

    /// <summary>What the avatar shows: the very record that was handed to the load.</summary>
    public CharacterConfig? currentConfig { get; private set; }

    /// <summary>The avatar as it was last saved.</summary>
    public CharacterConfig? lastConfig { get; set; }

    /// <summary>Its parts stand in for those that fail to load.</summary>
    public CharacterConfig? defaultConfig { get; private set; }

    public CharacterLoadStatus loadStatus { get; private set; }

    /// <summary>0 to 1; it ends below 1 when parts were left out.</summary>
    public float loadProgress { get; private set; }

    public bool undoing { get; private set; }

    IEnumerable<CharacterAssetInfoBase> Parts => singleUseAssets.Values.Concat(accessoriesAssets);

    /// <summary>Copies every entry of the source into the target.</summary>
    public static void MigrateConfig(AssetConfig? target, AssetConfig? source)
    {
        foreach (var entry in EntriesOf(source)) target?.ChangeConfigEntry(entry.key, entry.value);
    }

    /// <summary>Adds the entries of the source whose keys the target lacks.</summary>
    public static void MigrateConfigOnlyNotExist(AssetConfig? target, AssetConfig? source)
    {
        foreach (var entry in EntriesOf(source))
        {
            if (target?.GetConfigEntryByKey(entry.key) < 0) target.config.Add(new(entry.key, entry.value));
        }
    }

    public void Register(IAvatarFrame characterController) => _characterController = characterController;

    public CharacterLoadStatus GetLoadStatus() => loadStatus;

    public float GetLoadProgress() => loadProgress;

    public bool GetFinishLoad() => loadStatus == CharacterLoadStatus.Success;

    public SceneObject? GetBodyObject() => bodyAssetInfo ? bodyAssetInfo.Object : null;

    public SceneObject? GetHeadObject() => headAssetInfo ? headAssetInfo.Object : null;

    /// <summary>Body and head, the other slots, then the accessories; none before a load.</summary>
    public CharacterAssetInfoBase[]? GetCharacterAssetList() => currentConfig == null ? null : [.. Parts];

    public CharacterAssetInfoBase? GetCharacterSingleUseAssetByKey(AssetTypeKey type) =>
        currentConfig == null ? null : singleUseAssets.GetValueOrDefault(type);

    public CharacterAssetInfoBase? GetCharacterAccessoryAssetByIndex(int index) =>
        currentConfig == null ? null : accessoriesAssets.ElementAtOrDefault(index);

    static IEnumerable<AssetConfigEntry> EntriesOf(AssetConfig? config) =>
        config?.config?.Where(entry => entry != null) ?? [];

    /// <summary>Gives the entry the part's default for every property that it does not name.</summary>
    static void Complete(AssetConfig? entry, CharacterAssetInfoBase part) =>
        MigrateConfigOnlyNotExist(entry, new AssetConfig(entry?.assetName, part.configInfo));
}
