namespace Lumo.App.Data;

/// <summary>The one record of a comment or reply. Numbers that no update has given yet are -1.</summary>
public class CommentDataSingleInstanced(long id, long streamId, UserDataSingleInstanced user)
    : SingleInstancedData<CommentDataSingleInstanced, CommentDataForUpdate>
{
    long _id = id, _streamId = streamId, _parentCommentId = -1, _subParentUserId = -1;
    string? _content = "", _createTime = "", _updateTime = "";
    int _starCount = -1, _isStar = -1, _type = -1, _subCommentCount = -1;

    public UserDataSingleInstanced user { get; } = user;
    public long id => _id;

    /// <summary>The id of the post.</summary>
    public long streamId => _streamId;

    public long parentCommentId => _parentCommentId;

    /// <summary>The user whom a reply answers.</summary>
    public long subParentUserId => _subParentUserId;

    public string? content => _content;
    public string? createTime => _createTime;
    public string? updateTime => _updateTime;
    public int starCount => _starCount;
    public int subCommentCount => _subCommentCount;

    /// <summary>As in <see cref="CommentData.type"/>.</summary>
    public int type => _type;

    /// <summary>1 when the signed-in user likes it.</summary>
    public int isStar => _isStar;

    protected override bool Merge(CommentDataForUpdate update) =>
        TakeOnce(ref _id, update.id)
        | TakeOnce(ref _streamId, update.streamId)
        | Take(ref _content, update.content)
        | Take(ref _createTime, update.createTime)
        | Take(ref _updateTime, update.updateTime)
        | Take(ref _starCount, update.starCount)
        | Take(ref _isStar, update.isStar)
        | Take(ref _parentCommentId, update.parentCommentId)
        | Take(ref _subParentUserId, update.subParentUserId)
        | Take(ref _subCommentCount, update.subCommentCount)
        | Take(ref _type, update.type);
}
