namespace Lumo.Unbuilt;

/// <summary>Presence and notices.</summary>
static class People
{
    /// <summary>For `ReportOnlineStatus(OnLine)` on the `OnlineStatus` of the own avatar, when there is one.</summary>
    public static void ReportOnline()
    {
    }

    /// <summary>For `NoticeManager.GetSumCount`.</summary>
    public static int UnreadNotices => 0;

    /// <summary>For `NoticeManager.RefreshNoticeCount`.</summary>
    public static Task RefreshNotices() => Task.CompletedTask;
}
