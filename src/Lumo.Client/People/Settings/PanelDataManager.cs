namespace Lumo.App;

/// <summary>Keeps the links of the about page, once they have come.</summary>
public class PanelDataManager : Singleton<PanelDataManager>
{
    string? userAboutJsonDataTemp;

    public async Task<string?> GetUserAboutData()
    {
        if (!string.IsNullOrEmpty(userAboutJsonDataTemp)) return userAboutJsonDataTemp;
        var links = await HttpManager.Instance.GetUserAboutList();
        return links.Ok ? userAboutJsonDataTemp = links.data : null;
    }
}
