using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

/// <summary>
/// For developers' scenes: has the assembler beside it build an avatar from part names, without an account.
/// </summary>
public class CharacterAssetControllerTest : Component
{
    const double PollSeconds = 0.01;

    public string bodyAssetName = "p_cf_body_00", headAssetName = "p_cf_head_00";

    /// <summary>For the scene's author to copy from.</summary>
    public string manBodyAssetName = "p_cm_body_00", womanBodyAssetName = "p_cf_body_00";

    /// <inheritdoc cref="manBodyAssetName"/>
    public string manHeadAssetName = "p_cm_head_00", womanHeadAssetName = "p_cf_head_00";

    public CharacterAssetConfigTestEntry?[] configSingleUseEntries = [];
    public Rig? avatar;
    public bool autoStartAnimation;
    public bool ignoreLocalConfig;
    public CharacterConfig? currentConfig;
    public CharacterAssetController? characterAssetController;

    protected override void OnStarted() => Assemble().Forget();

    async Task Assemble()
    {
        characterAssetController = Get<CharacterAssetController>();
        var config = Describe();
        AssetManager.Instance.InitAssetManager();
        while (!AssetManager.Instance.ready) await Wait.Seconds(PollSeconds, real: true);

        if (!characterAssetController || !await characterAssetController.LoadCharacterConfig(config)) return;
        if (autoStartAnimation && Get<Animator>().OrNull() is { } animator)
            (animator.Enabled, animator.Rig) = (true, avatar);
    }

    CharacterConfig Describe()
    {
        var config = new CharacterConfig { bodyAsset = new(bodyAssetName), headAsset = new(headAssetName) };
        foreach (var entry in configSingleUseEntries)
        {
            if (string.IsNullOrEmpty(entry?.assetName) || entry.typeKey == AssetTypeKey.unknown) continue;
            if (entry.typeKey == AssetTypeKey.accessories) config.accessoriesAssets.Add(new(entry.assetName));
            else if (!config.singleUseAssets.TryAdd(entry.typeKey, new(entry.assetName)))
                EngineLog.Warn("Duplicate Single Use Asset Type: " + entry.typeKey);
        }

        return config;
    }

    public class CharacterAssetConfigTestEntry
    {
        public AssetTypeKey typeKey;
        public string? assetName;
    }
}
