namespace Lumo.Character;

static class AvatarLog
{
    /// <summary>A failure that the avatar gets over: plain lines, not an error.</summary>
    public static void Failure(Exception e)
    {
        EngineLog.Info(e.Message);
        EngineLog.Info(e.StackTrace ?? "");
    }
}
