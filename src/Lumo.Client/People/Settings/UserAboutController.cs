namespace Lumo;

public class UserAboutController : CellListController<UserAboutData, UserAboutCell>
{
    public UserAboutCell cellPrefab;

    protected override UserAboutCell Template => cellPrefab;

    protected override void Fill(UserAboutCell cell, UIScrollViewData entry) =>
        cell.SetData((UserAboutData)entry.data!);
}
