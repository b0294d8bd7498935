using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>Three buttons in one place. The one that shows tells how the user follows somebody.</summary>
public sealed class FollowButtons
{
    readonly Button _follow, _following, _mutual;
    readonly string _place, _question;
    long _userId;

    /// <param name="place">Where they stand, for analytics: "feed" or "profile".</param>
    /// <param name="question">The first key of what is asked before unfollowing.</param>
    /// <param name="mutualQuestion">The number of that key between people who follow each other.</param>
    public FollowButtons(Button follow, Button following, Button mutual, string place, string question,
        int followingQuestion = 0, int mutualQuestion = 0)
    {
        (_follow, _following, _mutual, _place, _question) = (follow, following, mutual, place, question);
        follow.Clicked.Add(() => Relations.Follow(_userId, $"onclick_follow_{_place}"));
        following.Clicked.Add(() => Unfollow(followingQuestion));
        mutual.Clicked.Add(() => Unfollow(mutualQuestion));
    }

    /// <summary>
    /// None shows for the user, who does not follow themselves, nor between people of whom one has blocked the other.
    /// </summary>
    public void Show(UserDataSingleInstanced user)
    {
        _userId = user.id;
        var isOpen = user.id != DataManager.Instance.userInfo?.id && user.userBlockStatus == 0;
        var relation = isOpen ? user.isFollowing : -1;
        _follow.Object.Active = relation == 0;
        _following.Object.Active = relation == 1;
        _mutual.Object.Active = relation == 2;
    }

    async Task Unfollow(int firstText)
    {
        var user = _userId;
        if (await UIDialogManager.Instance.Ask(_question, firstText))
            await Relations.Unfollow(user, $"onclick_unfollow_{_place}");
    }
}
