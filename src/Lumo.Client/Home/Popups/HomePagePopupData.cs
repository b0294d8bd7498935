using System.Text.Json;

namespace Lumo.App;

public enum GoToType { PHONE_BROWSER, APP_BROWSER, TOPIC, GACHA, MALL_ITEM }

/// <summary>A page that the server announces over the home screen: a picture, and where a tap on it leads.</summary>
public class HomePagePopupData
{
    public int id;
    public string? picture;
    public GoToType goToType;

    /// <summary>An address, a link, a topic or a product.</summary>
    public string? gotoUrl;

    /// <summary>Empty also when the request fails: nobody is waiting for an announcement.</summary>
    public static async Task<List<HomePagePopupData>> Fetch()
    {
        if (await HttpManager.Instance.GetHomePagePopupList() is not { Ok: true, data: { Length: > 0 } text })
        {
            return [];
        }
        try
        {
            return JsonText.Read<PageResponseList<HomePagePopupData>>(text)?.data?.FindAll(page => page != null) ?? [];
        }
        catch (JsonException e)
        {
            HttpManager.LogUnreadable(e);
            return [];
        }
    }
}
