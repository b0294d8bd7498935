using Lumo.App.Net;

namespace Lumo.App;

// What all other code may ask of the program's root.
public partial class App : SingletonMono<App>
{
    public Camera mainCamera;

    /// <summary>The parent of name tags, world elements and stickers.</summary>
    public Node assetLoadRoot;

    /// <summary>The setting "mode" goes before the scene's value.</summary>
    public AppMode mode;

    /// <summary>The setting "region" goes before the scene's value.</summary>
    public ServerType server;

    /// <summary>Players of different channels do not meet in the shared world.</summary>
    public int WorldChannel;

    public enum AppMode { Development, Test, Release }

    /// <summary>The region, also where there is no start scene.</summary>
    public static ServerType Region => Instance ? Instance.server : ChosenRegion ?? ServerType.CN;

    /// <summary>
    /// The object of <see cref="mainCamera"/>: active while the stage can be seen. None without the start scene.
    /// </summary>
    public static SceneObject? MainCameraObject => Instance.OrNull()?.mainCamera.OrNull()?.Object;

    /// <summary>Starts a check for a newer version, unless one is running.</summary>
    public partial void CheckVersions();

    static ServerType? ChosenRegion => Settings.Get("region", "") switch
    {
        "mainland" => ServerType.CN,
        "oversea" => ServerType.OverSea,
        _ => null
    };
}
