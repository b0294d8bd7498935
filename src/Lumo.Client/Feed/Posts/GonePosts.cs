using Lumo.App.Data;

namespace Lumo;

/// <summary>Lets every list and page know of posts that the server no longer has.</summary>
static class GonePosts
{
    const int Gone = 0;

    public static bool IsGone(this PostDataSingleInstanced post) => post.status == Gone;

    public static void Note(long post)
    {
        if (PostDataManager.Instance.IsExists(post)) PostDataManager.Instance.UpdateData(new() { id = post, status = Gone });
    }

    /// <summary>For each request about one post: its answer may be that there is none.</summary>
    public static async Task<ResultWithCodeAndData<T>> About<T>(this Task<ResultWithCodeAndData<T>> request, long post)
    {
        var result = await request;
        if (result.code == LumoNetCode.Gone) Note(post);
        return result;
    }
}
