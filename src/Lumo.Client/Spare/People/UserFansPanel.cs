namespace Lumo.App.Panel;

/// <summary>A page for somebody's followers, still without them: <see cref="FansPanel"/> lists them.</summary>
public class UserFansPanel : BasePanel
{
    public Button exitButton;

    public override void OnLoad(object? data) => exitButton.Clicked.Add(Close);
}
