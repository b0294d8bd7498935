namespace Lumo.App.Notice;

/// <summary>What has come since the last answer, kind by kind.</summary>
public class NoticeCount
{
    public int followCount, starCount, commentCount, atCount, officialNoticeCount, friendApplyCount;

    /// <summary>When the server counted, written like the times of the notices.</summary>
    public string? lastTime;
}
