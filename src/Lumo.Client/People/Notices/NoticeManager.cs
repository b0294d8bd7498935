using System.Text;
using System.Text.Json;
using Lumo.App.Data;

namespace Lumo.App.Notice;

/// <summary>
/// Counts what is new for the user, and knows up to when they have looked at each list. The server tells of everything
/// once, so both are kept over restarts.
/// </summary>
public class NoticeManager : Singleton<NoticeManager>
{
    const float RetrySeconds = 1;

    /// <summary>
    /// The number of the next question for news. An answer that was lost, or not kept before the program ended, comes again
    /// under it.
    /// </summary>
    const string QuestionKey = "noticeQuestion";

    readonly NoticeConfigData _kept = Load();
    string? _lastTime;

    /// <summary>The last question for news. It may still be under way.</summary>
    public Task Refreshing { get; private set; } = Task.CompletedTask;

    public string? watchFollowTime => _kept.watchFollowTime;

    public string? watchStarTime => _kept.watchStarTime;

    public string? watchCommentTime => _kept.watchCommentTime;

    public string? watchAtTime => _kept.watchAtTime;

    static string configPath => Path.Combine(Folders.Data, "cache", "notice.txt");

    /// <summary>Whether something has come since the user looked. Nothing has, as long as nobody knows when that was.</summary>
    public static bool IsNew(string? created, string? watched) =>
        watched != null && string.CompareOrdinal(watched, created) < 0;

    public int GetFollowCount() => _kept.followCount;

    public int GetStarCount() => _kept.starCount;

    public int GetCommentCount() => _kept.commentCount;

    public int GetAtCount() => _kept.atCount;

    public int GetOfficalCount() => _kept.officalCount;

    public int GetFriendRequestCount() => _kept.friendRequestCount;

    /// <summary>All together.</summary>
    public int GetSumCount() => _kept.Sum;

    public void WatchFollowNotice() => Watch(ref _kept.followCount, ref _kept.watchFollowTime);

    public void WatchStarNotice() => Watch(ref _kept.starCount, ref _kept.watchStarTime);

    public void WatchCommentNotice() => Watch(ref _kept.commentCount, ref _kept.watchCommentTime);

    public void WatchAtNotice() => Watch(ref _kept.atCount, ref _kept.watchAtTime);

    public void WatchOfficalNotice() => Watch(ref _kept.officalCount, ref _kept.watchOfficalAtTime);

    public void WatchFriendRequestNotice() => Watch(ref _kept.friendRequestCount, ref _kept.watchFriendRequestTime);

    /// <summary>
    /// Adds what has come, and takes away what was taken back. Without an answer, what is known already still counts.
    /// </summary>
    public Task RefreshNoticeCount() => Refreshing.IsCompleted ? Refreshing = AddNews() : Refreshing;

    async Task AddNews()
    {
        if (!Prefs.Has(QuestionKey)) AskAnew();
        var question = Prefs.Text(QuestionKey);
        var reply = await HttpManager.Instance.GetNoticeCount(question);
        if (!reply.Ok && question == Prefs.Text(QuestionKey))
        {
            // Else one lost answer hides what is new for as long as the user stays on the screen.
            await Wait.Seconds(RetrySeconds);
            reply = await HttpManager.Instance.GetNoticeCount(question);
        }

        // Whoever asked has signed out.
        if (question != Prefs.Text(QuestionKey) || reply.Read<NoticeCount>().data is not { } news) return;
        _kept.Add(news);

        // Who reads of a like and then looks at the post sees it there, too.
        OwnPage.Stale |= (news.followCount, news.starCount, news.commentCount) != default;
        _lastTime = news.lastTime;
        Save();
        AskAnew();
    }

    static void AskAnew() => Prefs.Set(QuestionKey, $"{Guid.NewGuid():N}");

    /// <summary>
    /// For a sign-out. The times stay, so that the next account sees what has come since somebody looked here.
    /// </summary>
    public void ClearCache()
    {
        _kept.ForgetCounts();
        Prefs.Delete(QuestionKey);
        (_lastTime, Refreshing) = (null, Task.CompletedTask);
        RecordFile.TryDelete(configPath);
    }

    static NoticeConfigData Load()
    {
        try
        {
            if (RecordFile.Read(configPath) is { } kept) return JsonText.Read<NoticeConfigData>(kept) ?? new();
        }
        catch (Exception e) when (SafeFile.IsFileError(e) || e is JsonException)
        {
            EngineLog.Warn($"The counts of the notices cannot be read: {e.Message}");
        }

        return new();
    }

    void Watch(ref int count, ref string? time)
    {
        (count, time) = (0, _lastTime);
        Save();
    }

    /// <summary>A failure is only logged: what is remembered in memory still counts.</summary>
    void Save()
    {
        try
        {
            SafeFile.Write(configPath, Encoding.UTF8.GetBytes(JsonText.Write(_kept)), durable: false);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The counts of the notices cannot be kept: {e.Message}");
        }
    }

    /// <summary>The file with the counts.</summary>
    public class NoticeConfigData
    {
        public int followCount, starCount, commentCount, atCount, officalCount, friendRequestCount;

        public string? watchFollowTime, watchStarTime, watchCommentTime, watchAtTime, watchOfficalAtTime;
        public string? watchFriendRequestTime;

        internal int Sum => followCount + starCount + commentCount + atCount + officalCount + friendRequestCount;

        internal void Add(NoticeCount news)
        {
            Change(ref followCount, news.followCount);
            Change(ref starCount, news.starCount);
            Change(ref commentCount, news.commentCount);
            Change(ref atCount, news.atCount);
            Change(ref officalCount, news.officialNoticeCount);
            Change(ref friendRequestCount, news.friendApplyCount);
            watchFollowTime ??= news.lastTime;
            watchStarTime ??= news.lastTime;
            watchCommentTime ??= news.lastTime;
            watchAtTime ??= news.lastTime;
            watchOfficalAtTime ??= news.lastTime;
            watchFriendRequestTime ??= news.lastTime;

            // What the file with the counts has lost can still be taken back.
            static void Change(ref int count, int by) => count = Math.Max(count + by, 0);
        }

        internal void ForgetCounts() =>
            followCount = starCount = commentCount = atCount = officalCount = friendRequestCount = 0;
    }
}
