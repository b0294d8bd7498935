using Lumo.App.Panel;

namespace Lumo.Unbuilt;

/// <summary>The ways in which a stand-in says that its feature is not there.</summary>
static class Missing
{
    /// <summary>For a step that the caller can do without.</summary>
    public static void Note(string operation) => EngineLog.Info($"Not available: {operation}");

    /// <summary>For an operation whose caller is told that it failed: always false.</summary>
    public static bool Fail(string operation, params object?[] arguments)
    {
        EngineLog.Warn($"Not available: {operation}({string.Join(", ", arguments)})");
        return false;
    }

    public static void TellUser() => UIDialogManager.Instance.ToastNotAvailable();
}
