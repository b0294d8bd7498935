/*
 * Loads the friend requests and makes a row of each. RowOf hands the applicant to UserDataManager
 * and puts the person it gets back into the row, and CursorOf gives the request's id as the
 * cursor.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Notice;

/// <summary>The friend requests that the user has got.</summary>
public class NoticeFriendRequestDataSource : CursorListDataSource<FriendRequestData, FriendRequestFeedData>
{
    protected override async Task<ResultWithCodeAndData<string>> Fetch(long lastId)
    {
        var page = await HttpManager.Instance.GetFriendRequests(lastId);
        // The refused page is still returned after the toast, so the caller learns of it too.
        if (page.IsRefused) UIDialogManager.Instance.Toast(page.error, 2);
        return page;
    }

    protected override FriendRequestFeedData? RowOf(FriendRequestData request)
    {
        var isOpen = request.applyStatus == FriendRequestData.Open;
        var applicant = UserDataManager.Instance.UpdateData(new()
        {
            id = request.applicantId,
            name = request.applicantName,
            avatar = request.applicantAvatar,
            intro = request.applicantIntro,

            // Who still asks is no friend, whatever was known before.
            friendshipLevel = isOpen ? 0 : -1,
            friendApplyStatus = isOpen ? FriendApplyStatus.None : -1,
        });
        // Turned into local time, because NoticeTime.Short compares it with the local day.
        var time = DateTimeOffset.FromUnixTimeMilliseconds(request.applyDate).LocalDateTime;
        // Without a person there is nobody to show, hence no row.
        return applicant == null ? null : new(request, applicant, NoticeTime.Short(time));
    }

    protected override long CursorOf(FriendRequestFeedData row) => row.request.id;
}
