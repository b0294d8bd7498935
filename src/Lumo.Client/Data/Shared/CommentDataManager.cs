namespace Lumo.App.Data;

public class CommentDataManager : SharedRecordCache<CommentDataManager, CommentDataSingleInstanced>
{
    /// <summary>Merges into a known comment; none for any other.</summary>
    public CommentDataSingleInstanced? UpdateData(CommentDataForUpdate? update)
    {
        if (update is not { id: >= 0 }) return null;
        var comment = GetData(update.id);
        if (comment == null) EngineLog.Warn($"Comment {update.id} must first be created with its author's data.");
        comment?.UpdateData(update);
        return comment;
    }

    /// <summary>Also makes the record of a new comment. The author's update counts only then.</summary>
    public CommentDataSingleInstanced? UpdateData(CommentDataForUpdate? update, UserDataForUpdate? userUpdate)
    {
        if (update is { id: >= 0 } && !IsExists(update.id))
        {
            if (Author(userUpdate, "comment") is not { } user) return null;
            dict[update.id] = new(update.id, update.streamId, user);
        }

        return UpdateData(update);
    }

    protected override void ForgetViewer(CommentDataSingleInstanced record) => record.UpdateData(new() { isStar = 0 });
}
