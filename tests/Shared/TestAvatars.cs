using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>
/// Puts avatars on screen in any <see cref="ClientTest"/>. The default and starter figures are packaged; everything
/// else needs the test's backend and <see cref="UseContentHost"/>.
/// </summary>
public static class TestAvatars
{
    public const string Default = "cf_toon_default_character_config";

    public static readonly string[] Starters =
    [
        Default + "_girl", "cm_toon_default_character_config_boy", Default + "_shaonv",
        "cm_toon_default_character_config_shaonian", Default + "_chengniannv",
        "cm_toon_default_character_config_chengniannan",
    ];

    /// <summary>A fresh record from content/avatar/outfits.</summary>
    public static CharacterConfig Outfit(string name = Default) => JsonText.Read<CharacterConfig>(
        File.ReadAllText(Path.Combine(ContentFolders.Source, "avatar", "outfits", $"{name}.json")))!;

    public static void UseContentHost() => AssetManager.Instance.contentUrl = "https://assets.lumo.test/<platform>/";

    /// <summary>Loads a user's avatar through the registry. It faces +z.</summary>
    public static LumoCharaCon Put(long userId = 1, CharacterConfig? config = null, Vector3 position = default)
    {
        var loading = CharacterManager.Instance.CreatePlayer(userId, position, config ?? Outfit());
        Assert.True(Loop.StepUntil(() => loading.IsCompleted, 60) && loading.Result, "The avatar did not load.");
        return CharacterManager.Instance.GetController(userId)!;
    }

    /// <summary>
    /// A picture from +z of so many metres of height round a point; needs graphics. Destroy it after use.
    /// </summary>
    public static Texture Photograph(Vector3 middle, float metres = 2, int width = 200, int height = 400)
    {
        const float Fov = 12;
        var camera = new SceneObject("Photographer").Add<Camera>();
        var target = new RenderTexture(width, height, default);
        (camera.Fov, camera.Target, camera.Clear, camera.ClearColor) =
            (Fov, target, ClearKind.Color, new(0.8f, 0.85f, 0.91f));
        camera.Node.Position = middle + Vector3.UnitZ * (metres / 2 / MathF.Tan(float.DegreesToRadians(Fov / 2)));
        camera.Node.LookAt(middle);
        camera.Render();
        var picture = target.Read(0, 0, width, height);
        EngineObject.DestroyNow(camera.Object);
        EngineObject.DestroyNow(target);
        return picture;
    }

    /// <summary>Saves such a picture as NAME.png when LUMO_PICTURES names a folder; else nothing happens.</summary>
    public static void Keep(string name, Vector3 middle, float metres = 2, int width = 600, int height = 1000)
    {
        if (Environment.GetEnvironmentVariable("LUMO_PICTURES") is not { } folder) return;
        var picture = Photograph(middle, metres, width, height);
        SafeFile.Write(Path.Combine(folder, name + ".png"), picture.ToPng(), durable: false);
        EngineObject.DestroyNow(picture);
    }
}
