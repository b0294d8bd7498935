namespace Lumo;

/// <summary>
/// An invitation into a map that is not on the device yet: all that its banner needs of stage, avatar and server.
/// </summary>
public interface IMapInvitation
{
    /// <summary>The three events tell of every scene's download, by asset name.</summary>
    event Action<string>? onStartDownloadScene;

    event Action<string, float>? onDownloadingScene;

    event Action<string, SceneDownloadResult>? onEndDownloadScene;

    string AssetName { get; }

    string MapName { get; }

    /// <summary>The own avatar has unsaved edits.</summary>
    bool ConfigChanged { get; }

    Task CancelDownloadScene();

    Task<bool> SaveSelf();

    /// <summary>Drops the edits and clears <see cref="ConfigChanged"/>.</summary>
    Task Undo();

    Task AcceptInvite();
}
