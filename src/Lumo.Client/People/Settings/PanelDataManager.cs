namespace Lumo.App;

/// <summary>Keeps the links of the about page, once they have come.</summary>
public class PanelDataManager : Singleton<PanelDataManager>
{
    string? _userAboutJsonDataTemp;

    public async Task<string?> GetUserAboutData()
    {
        if (!string.IsNullOrEmpty(_userAboutJsonDataTemp)) return _userAboutJsonDataTemp;
        var links = await HttpManager.Instance.GetUserAboutList();
        return links.Ok ? _userAboutJsonDataTemp = links.data : null;
    }
}
