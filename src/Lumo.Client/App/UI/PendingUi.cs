namespace Lumo;

/// <summary>Calls from the panels into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingUi
{
    /// <summary>For the object of `CharacterManager.SelfAssetController`; with <paramref name="loaded"/> only when its load status is `Success`.</summary>
    public static SceneObject? OwnAvatar(bool loaded) => null;
}
