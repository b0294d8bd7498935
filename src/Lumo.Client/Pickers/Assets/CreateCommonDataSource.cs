namespace Lumo.App.CreatePanel;

/// <summary>Pages through a list of backgrounds, shots or effects.</summary>
public class CreateCommonDataSource : CreateSourceBase<CreateAMD_CommonData>
{
    const int PageSize = 25;

    protected virtual int FirstPageSize => PageSize;

    /// <summary>The picker's own entry at the head of the list, as JSON with a comma; none for most.</summary>
    protected virtual string? FirstEntry => null;

    protected override async Task<string?> RefreshDataAPICall()
    {
        var reply = await HttpManager.Instance.GetCreationList(ListName, 1, FirstPageSize);
        if (reply is not { Ok: true, data: ['[', ..] page } || FirstEntry is not { } first) return reply.data;

        // The entry ends with a comma, which an empty list must not have.
        return page == "[]" ? $"[{first.TrimEnd(' ', ',')}]" : page.Insert(1, first);
    }

    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await HttpManager.Instance.GetCreationList(ListName, page, PageSize, lastId)).data;

    protected override CreateAMD_CommonData ToAsset(CreateAMD_CommonData record) => record;
}
