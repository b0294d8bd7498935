using Lumo.App.Data;

namespace Lumo.App;

/// <summary>A post as the server sends it.</summary>
public class PostData
{
    public long id = -1;
    public string? word;

    /// <summary>1 a picture, 2 a film.</summary>
    public int type = -1;

    /// <summary>The address of the picture or film.</summary>
    public string? stream;

    public int viewCount = -1, starCount = -1, commentCount = -1, shareCount = -1;
    public string? createTime, updateTime;

    /// <summary>The cover of a film.</summary>
    public string? thumbnail;

    public int isStar = -1, visible, status;
    public UserDataForUpdate? user;

    /// <summary>The post as it is now.</summary>
    public static async Task<ResultWithCodeAndData<PostData>> Fetch(long id) =>
        (await HttpManager.Instance.GetPost(id).About(id)).Read<PostData>();

    /// <summary>The shared record of the post, made or refreshed; none without a valid id and author.</summary>
    public PostDataSingleInstanced? ToShared() => user is not { id: >= 0 } ? null : PostDataManager.Instance.UpdateData(
        new()
        {
            id = id,
            word = word,
            type = type,
            stream = stream,
            thumbnail = thumbnail,
            viewCount = viewCount,
            commentCount = commentCount,
            starCount = starCount,
            shareCount = shareCount,
            createTime = createTime,
            updateTime = updateTime,
            isStar = isStar,
            visible = visible,
            status = status,
        }, user);
}
