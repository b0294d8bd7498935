using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

/// <summary>The start scene and a backend that hosts the whole wardrobe.</summary>
public abstract class WardrobeTest : AccountTest
{
    protected WardrobeTest(bool graphics = false) : base(graphics) => TestAvatars.UseContentHost();

    protected static CharacterManager Avatars => CharacterManager.Instance;

    /// <summary>The parts and textures that are loaded, each with its number of references.</summary>
    protected static string[] Held =>
    [
        .. from bundle in AssetManager.Instance.loadedBundleRefernceTable
           where !bundle.Key.name.Contains("json")
           orderby bundle.Key.name
           select $"{bundle.Key.name} {bundle.Value.Count}",
    ];

    /// <summary>An avatar object that nobody has loaded or registered.</summary>
    protected static CharacterAssetController Blank() =>
        EngineObject.Copy(Assets.Load<SceneObject>("Character")!).Get<CharacterAssetController>()!;

    protected static CharacterAssetController Put(CharacterConfig? config = null, long userId = 1) =>
        TestAvatars.Put(userId, config).assetController!;

    protected static ChangeOrAddAssetResult Wear(CharacterAssetController avatar, string name) =>
        Finish(avatar.ChangeOrAddAsset(name, AssetLoadMode.Silent))!;

    protected static void Set(CharacterAssetController avatar, CharacterAssetInfoBase? part, string id, string value) =>
        Assert.True(Finish(avatar.ChangeAssetPropertyById(part, "pid_" + id, value, failOnError: true)), id);

    protected static string? NameIn(CharacterAssetController avatar, AssetTypeKey slot) =>
        avatar.GetCharacterSingleUseAssetByKey(slot).OrNull()?.CleanedName;

    /// <summary>
    /// What is on screen, in any order of putting on: the visible parts with all values of their materials.
    /// </summary>
    protected static string[] Look(CharacterAssetController avatar) =>
    [
        .. from part in avatar.GetCharacterAssetList()!
           where part.Object.Active
           from info in part.configInfo
           let line = $"{part.CleanedName} {info.key} {part.GetConfigValueDirectByKey(info.key)}"
           orderby line
           select line,
    ];

    protected static string PathOf(string asset) => "/linux/" + AssetManager.GetFileName(asset);

    /// <summary>Keeps the download of an asset waiting until the answer is disposed.</summary>
    protected IDisposable HoldDownload<T>(string asset, Func<Task<T>> start, out Task<T> call) =>
        Hold(PathOf(asset), start, out call);

    protected IDisposable Refuse(string asset, int times = 0) => Fault(PathOf(asset), Outcome.Fail, "503", times);
}
