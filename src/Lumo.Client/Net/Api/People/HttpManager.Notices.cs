using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// What others have done. A last id of -1 asks for the first page.
public partial class HttpManager
{
    /// <summary>What has come since the last call, which had another number.</summary>
    public Task<ResultWithCodeAndData<string>> GetNoticeCount(string number) => Get("notice/count").Once(number).AsText();

    /// <summary>Type 1 followers, 2 likes, 3 comments, 4 mentions.</summary>
    public Task<ResultWithCodeAndData<string>> GetNoticeMessage(long lastID, int type) =>
        Get("notice/list", ("lastId", UnlessFirst(lastID)), ("type", type)).LogBody().AsText();

    public Task<ResultWithCodeAndData<string>> GetOfficialList(long lastId, int pageSize) =>
        Get("/notice/official/list", ("lastId", AtLeast(0, lastId)), ("pageSize", pageSize)).AsText();
}
