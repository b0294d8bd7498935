using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The people whom the user has blocked. Its list loads by itself.</summary>
public class UserBlackListPanel : BasePanel
{
    public Button exitButton;
    public BlackListDataSource dataSource;

    /// <param name="data">The user's id, as text.</param>
    public override void OnLoad(object? data)
    {
        dataSource.UserId = long.TryParse(data as string, out var userId) ? userId : 0;
        exitButton.Clicked.Add(Close);
    }
}
