namespace Lumo.App.Update;

/// <summary>The way to the program's page in a distributor's store. The desktop has no store of its own.</summary>
public static class AppStoreHelper
{
    static AppStoreHelper() => Loop.OnReset(() => Store = null);

    /// <summary>
    /// Set by a package that has a store. Gets the channel and the app id, and tells whether a page opened.
    /// </summary>
    public static Func<string, string?, bool>? Store { get; set; }

    public static bool JumpToAppStore(string channel, string? appId) => Store?.Invoke(channel, appId) ?? false;
}
