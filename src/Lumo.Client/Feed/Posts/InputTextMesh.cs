/*
 * Finds the link under a tap on a post's text and opens the profile or topic page it names. A
 * link's id has the form kind=value. PostCellView calls SetPostUserId for each post it binds,
 * which lets a tap be ignored when it leads to the page already shown.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;
using Lumo.App.User;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>Makes the people and topics in a post's text lead to their pages.</summary>
public class InputTextMesh : Component, IPointerClick
{
    public RichLabel textLabel;

    long _postUserId;
    PostType _postType;
    string _postTopic = "";

    /// <param name="postTopic">The topic whose page shows the post, if any.</param>
    public void SetPostUserId(long postUserId, PostType postType, string postTopic) =>
        (_postUserId, _postType, _postTopic) = (postUserId, postType, postTopic);

    bool IPointerClick.Invites(Vector2 at) => textLabel.LinkAt(at) >= 0;

    public void OnPointerClick(PointerEvent e)
    {
        var link = textLabel.LinkAt(e.Position);
        if (link < 0) return;
        // Splits at the first equals sign only, so "topic=a=b" still gives the topic "a=b". An id
        // of another kind matches no case, and the tap does nothing.
        switch (textLabel.Info.Links[link].Id.Split('=', 2))
        {
            case ["userId", var id]:
                OpenPerson(id);
                break;
            case ["topic", var topic] when topic != "" && topic.Trim() != _postTopic:
                LumoAnalyticService.Instance.LogEvent(
                    LumoAnalyticConsts.FEED_TOPICFEEDLINK_CLICK, "topic", () => topic);
                UIPanelManager.Instance.PushPanel(ScreenName.TopicPostPanel, topic);
                break;
        }
    }

    protected override void OnCreated() => textLabel.TakesPointers = true;

    /// <summary>Names that belong to nobody are stored without a number.</summary>
    void OpenPerson(string id)
    {
        // Empty text, letters, 0 and negative numbers all end in the toast.
        if (!long.TryParse(id, out var userId) || userId < 1)
        {
            UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.InputTextMesh_OnTap_Toast), 2);
            return;
        }

        // Only on a profile page does the author's own link lead nowhere new; in other lists the
        // same link opens the profile.
        if (_postType == PostType.UserCenter && userId == _postUserId) return;
        if (userId != DataManager.Instance.userInfo?.id)
        {
            LumoAnalyticService.Instance.LogEvent(
                LumoAnalyticConsts.FEED_OTHERUSERPANEL_OPEN, "onclick_profile_others", () => "信息流@");
        }

        UserCenterPanel.Open(userId);
    }
}
