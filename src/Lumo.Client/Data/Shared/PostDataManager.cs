namespace Lumo.App.Data;

public class PostDataManager : SharedRecordCache<PostDataManager, PostDataSingleInstanced>
{
    /// <summary>Merges into a known post; none for any other.</summary>
    public PostDataSingleInstanced? UpdateData(PostDataForUpdate? update)
    {
        if (update is not { id: >= 0 }) return null;
        var post = GetData(update.id);
        if (post == null)
        {
            EngineLog.Warn("Post data not exists. Use UpdateData(PostDataForUpdate, UserDataForUpdate) "
                + "to create new single instanced post data");
        }

        post?.UpdateData(update);
        return post;
    }

    /// <summary>
    /// Merges post and author, and makes their records when they are new. Nothing happens without an author.
    /// </summary>
    public PostDataSingleInstanced? UpdateData(PostDataForUpdate? update, UserDataForUpdate? author)
    {
        if (update is not { id: >= 0 } || Author(author, "post") is not { } user) return null;
        if (!IsExists(update.id)) dict[update.id] = new(update.id, user);
        return UpdateData(update);
    }

    protected override void ForgetViewer(PostDataSingleInstanced record) => record.UpdateData(new() { isStar = 0, isMuted = 0 });
}
