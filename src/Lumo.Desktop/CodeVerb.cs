using Lumo.Server;

namespace Lumo.Desktop;

/// <summary>The script line "code", which types the sign-in code that the backend has sent last.</summary>
sealed class CodeVerb
{
    public string? Last { get; private set; }

    public void Hear(SignInCode sent) => Last = sent.Code;

    public void AddTo(ScriptDriver driver) => driver.AddVerb("code", async _ =>
    {
        await driver.Until(() => Last == null ? "no code has been sent" : null);
        await driver.Play($"type {Last}", "code");
    });
}
