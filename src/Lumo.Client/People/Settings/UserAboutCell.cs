using Lumo.App.Panel;

namespace Lumo;

public class UserAboutCell : ListCell
{
    public Label txtTitle;

    UserAboutData _userAboutData;

    public void SetData(UserAboutData data)
    {
        _userAboutData = data;
        txtTitle.Text = data.title;
    }

    public void Open()
    {
        EngineLog.Info($"{_userAboutData.type} {_userAboutData.link}");
        LumoURI.OpenURL(_userAboutData.link, UIPanelManager.Instance.currentPanel);
    }
}
