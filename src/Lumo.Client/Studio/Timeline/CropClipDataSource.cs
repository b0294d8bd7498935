using Lumo.App.Data;

namespace Lumo.App.Produce;

/// <summary>Pages through the combinations that the user has saved.</summary>
public class CropClipDataSource : CursorListDataSource<CropAnimationData, CombinationRow>
{
    const int PageSize = 20;

    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetCombineList(lastId, PageSize);

    protected override CombinationRow RowOf(CropAnimationData record) => new(record);

    protected override long CursorOf(CombinationRow row) => row.Id;
}
