using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Pages through all role suits that there are.</summary>
public class RoleSuitMallDataSource : RoleSuitDataSource
{
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        Http.GetRoleSuitMallList(lastId, PageSize);
}
