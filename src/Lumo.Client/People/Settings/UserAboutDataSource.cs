using Lumo.App;

namespace Lumo;

public class UserAboutDataSource : JsonListDataSource<UserAboutData, UserAboutData>
{
    public RectNode baseCell;

    protected override Task<string?> RefreshDataAPICall() => PanelDataManager.Instance.GetUserAboutData();

    protected override UIScrollViewData PrepareScrollViewData(UserAboutData data) =>
        new(data, (int)baseCell.Area.Height);
}
