namespace Lumo.App.Notice;

/// <summary>What has come since the last answer, kind by kind; below 0 where more was taken back.</summary>
public class NoticeCount
{
    public int followCount, starCount, commentCount, atCount, officialNoticeCount, friendApplyCount;

    /// <summary>When the server counted, written like the times of the notices.</summary>
    public string? lastTime;
}
