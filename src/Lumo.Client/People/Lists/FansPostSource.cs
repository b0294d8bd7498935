using Lumo.App.Data;

namespace Lumo;

/// <summary>Somebody's followers.</summary>
public class FansPostSource : UserListSource
{
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetFansList(UserId, lastId);
}
