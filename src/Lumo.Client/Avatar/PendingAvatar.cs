namespace Lumo.Character;

/// <summary>Calls from the avatars into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingAvatar
{
    /// <summary>For `DataManager.userInfo?.id`.</summary>
    public static long? OwnId => null;

    /// <summary>For `App.assetLoadRoot`.</summary>
    public static Node? AssetLoadRoot => SceneObject.Find("AssetLoadRoot").OrNull()?.Node;

    /// <summary>For the object of `App.mainCamera`.</summary>
    public static SceneObject? MainCamera => SceneObject.Find("CameraRig").OrNull()?.Node.Find("MainCamera").OrNull()?.Object;

    /// <summary>For `DataManager.GetDefaultCharacter`.</summary>
    public static Task<CharacterConfig?> GetDefaultCharacter() => Task.FromResult<CharacterConfig?>(null);

    /// <summary>For `DataManager.GetCurrentCharacterConfig`.</summary>
    public static Task<CharacterConfig?> GetCurrentCharacterConfig() => Task.FromResult<CharacterConfig?>(null);
}
