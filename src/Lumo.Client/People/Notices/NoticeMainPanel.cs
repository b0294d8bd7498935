/*
 * Leads to the lists of notices and shows beside each button how many are new. OnLoad wires the
 * buttons, OnBeforeEnter draws the counts that NoticeManager holds already, and OnEnter asks for
 * news and draws them again afterwards. The panel keeps no counts of its own, so one that a list
 * has reset is right again the next time ShowCounts runs.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App.Notice;

/// <summary>The way to all notices, with the number of new ones of each kind.</summary>
public class NoticeMainPanel : BasePanel
{
    public Button exitButton;
    public Button followButton, likeButton, commentButton, remindButton, addFriendButton, officalButton;
    public Image followNextImage, likeNextImage, commentNextImage, remindNextImage, addFriendNextImage, officalNextImage;
    public Image followCountImage, likeCountImage, commentCountImage, remindCountImage, addFriendCountImage;
    public Image officalCountImage;
    public Label followCount, likeCount, commentCount, remindCount, addFriendCount, officalCount;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        Opens(followButton, ScreenName.NoticeFollowPanel);
        Opens(likeButton, ScreenName.NoticeLikePanel);
        Opens(commentButton, ScreenName.NoticeCommentPanel);
        Opens(remindButton, ScreenName.NoticeRemindPanel);
        Opens(addFriendButton, ScreenName.NoticeFriendRequestPanel);
        Opens(officalButton, ScreenName.NoticeOfficialPanel);
        // Without a userInfo the event carries an empty id.
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.NOTICE_PANEL_OPEN, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
    }

    public override void OnBeforeEnter() => ShowCounts();

    /// <summary>
    /// Not awaited, so entering the panel does not wait for the server.
    /// </summary>
    public override void OnEnter() => GetNoticeCount().Forget();

    async Task GetNoticeCount()
    {
        await NoticeManager.Instance.RefreshNoticeCount();
        // The panel may be gone by the time the answer comes, and is not drawn then. After a
        // failed request the counts are unchanged, so drawing them again does no harm.
        if (Alive) ShowCounts();
    }

    void ShowCounts()
    {
        var news = NoticeManager.Instance;
        ShowNoticeCount(news.GetFollowCount(), followCount, followNextImage, followCountImage);
        ShowNoticeCount(news.GetStarCount(), likeCount, likeNextImage, likeCountImage);
        ShowNoticeCount(news.GetCommentCount(), commentCount, commentNextImage, commentCountImage);
        ShowNoticeCount(news.GetAtCount(), remindCount, remindNextImage, remindCountImage);
        ShowNoticeCount(news.GetFriendRequestCount(), addFriendCount, addFriendNextImage, addFriendCountImage);
        ShowNoticeCount(news.GetOfficalCount(), officalCount, officalNextImage, officalCountImage);
    }

    /// <summary>The number takes the place of the arrow.</summary>
    static void ShowNoticeCount(int count, Label text, Image arrow, Image badge)
    {
        // At 0 the arrow shows. At 3 it is hidden, and CountBadge gets the 3.
        arrow.Object.Active = count < 1;
        CountBadge.Show(count, text, badge);
    }
}
