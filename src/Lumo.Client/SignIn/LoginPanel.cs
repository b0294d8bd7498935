namespace Lumo.App.Panel;

/// <summary>A screen without behaviour; nothing opens it.</summary>
public class LoginPanel : BasePanel
{
    public Button phoneLogin;

    public override void OnLoad(object? data)
    {
    }
}
