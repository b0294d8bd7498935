using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>A page with one list of people, which loads by itself.</summary>
public abstract class UserListPanel : BasePanel
{
    public Button exitButton;
    public UserListSource Scroller;
    public Label Titletext;

    protected string userId = "";

    /// <param name="data">The id of the person whose list it is.</param>
    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        Scroller.UserId = userId = $"{data}";
        var isOwn = userId == $"{DataManager.Instance.userInfo?.id}";
        if (TitleKey(isOwn) is { } key) Titletext.Text = Locale.GetText(key);
        if (isOwn) CountAnew().Forget();
    }

    /// <summary>None keeps the title of the template.</summary>
    protected abstract string? TitleKey(bool mine);

    /// <summary>The list may have more people than the number that has led here says.</summary>
    async Task CountAnew()
    {
        if ((await HttpManager.Instance.GetUserInfoById(userId)).data is { } me) DataManager.Instance.TakeProfile(me);
    }
}
