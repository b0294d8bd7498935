namespace Lumo.App.Data;

/// <summary>Part of a post. -1 and a missing or empty text mean "not given".</summary>
public class PostDataForUpdate
{
    public long id = -1;
    public string? word;
    public int type = -1;
    public string? stream, thumbnail;
    public int viewCount = -1, commentCount = -1, starCount = -1, shareCount = -1;
    public string? createTime, updateTime;
    public int isStar = -1, isMuted = -1, visible = -1, status = -1;
}
