using Lumo.App.Data;

namespace Lumo.App;

/// <summary>The people whom somebody follows, and who follow them.</summary>
public class RemindDataSource : UserListSource
{
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetEachOtherList(UserId, lastId);
}
