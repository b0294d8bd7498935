namespace Lumo.App.Data;

/// <summary>The one record of a post. Numbers that no update has given yet are -1.</summary>
public class PostDataSingleInstanced(long id, UserDataSingleInstanced user)
    : SingleInstancedData<PostDataSingleInstanced, PostDataForUpdate>
{
    long _id = id;
    string? _word, _stream, _thumbnail, _createTime, _updateTime;
    int _type = -1, _viewCount = -1, _commentCount = -1, _starCount = -1, _shareCount = -1;
    int _isStar = -1, _isMuted = -1, _visible = -1, _status = -1;

    public UserDataSingleInstanced user { get; } = user;
    public long id => _id;

    /// <summary>The caption.</summary>
    public string? word => _word;

    /// <summary>The address of the photo or video.</summary>
    public string? stream => _stream;

    public string? thumbnail => _thumbnail;
    public string? createTime => _createTime;
    public string? updateTime => _updateTime;

    /// <summary>1 a photo, 2 a video.</summary>
    public int type => _type;

    /// <summary>1 when the signed-in user likes it.</summary>
    public int isStar => _isStar;

    /// <summary>1 when the signed-in user is not interested in it.</summary>
    public int isMuted => _isMuted;

    public int viewCount => _viewCount;
    public int commentCount => _commentCount;
    public int starCount => _starCount;
    public int shareCount => _shareCount;
    public int visible => _visible;
    public int status => _status;

    protected override bool Merge(PostDataForUpdate update) =>
        TakeOnce(ref _id, update.id)
        | Take(ref _word, update.word)
        | Take(ref _stream, update.stream)
        | Take(ref _thumbnail, update.thumbnail)
        | Take(ref _type, update.type)
        | Take(ref _viewCount, update.viewCount)
        | Take(ref _commentCount, update.commentCount)
        | Take(ref _starCount, update.starCount)
        | Take(ref _shareCount, update.shareCount)
        | Take(ref _createTime, update.createTime)
        | Take(ref _updateTime, update.updateTime)
        | Take(ref _isStar, update.isStar)
        | Take(ref _isMuted, update.isMuted)
        | Take(ref _visible, update.visible)
        | Take(ref _status, update.status);
}
