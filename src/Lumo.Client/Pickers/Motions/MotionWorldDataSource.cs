using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Pages through a list of motions.</summary>
public class MotionWorldDataSource : CreateSourceBase<ActionMetaData>
{
    const int PageSize = 25;

    public MotionWorldDataSource() => bigCellSize = 171;

    protected override Task<string?> RefreshDataAPICall() => Page(1);

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Page(page);

    protected override CreateAMD_CommonData ToAsset(ActionMetaData record) => new MotionAsset(record);

    async Task<string?> Page(int number) =>
        PageIn(await HttpManager.Instance.GetCreationAction(ListName, number, PageSize));
}
