using Lumo.App.Data;

namespace Lumo;

/// <summary>The people whom somebody follows.</summary>
public class FollowPostSource : UserListSource
{
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetFollowList(UserId, lastId);
}
