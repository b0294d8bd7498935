using Lumo.App.Panel;

namespace Lumo;

public class UserAboutCell : ListCell
{
    public Label txtTitle;

    UserAboutData userAboutData;

    public void SetData(UserAboutData data)
    {
        userAboutData = data;
        txtTitle.Text = data.title;
    }

    public void Open()
    {
        EngineLog.Info($"{userAboutData.type} {userAboutData.link}");
        LumoURI.OpenURL(userAboutData.link, UIPanelManager.Instance.currentPanel);
    }
}
