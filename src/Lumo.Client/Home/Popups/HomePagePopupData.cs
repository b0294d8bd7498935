using Lumo.App.Data;

namespace Lumo.App;

/// <summary>A page that the server announces over the home screen.</summary>
public class HomePagePopupData : Promotion
{
    /// <summary>Empty also when the request fails: nobody is waiting for an announcement.</summary>
    public static async Task<List<HomePagePopupData>> Fetch()
    {
        var reply = (await HttpManager.Instance.GetHomePagePopupList()).Read<PageResponseList<HomePagePopupData>>();
        return reply.data?.data?.FindAll(page => page != null) ?? [];
    }
}
