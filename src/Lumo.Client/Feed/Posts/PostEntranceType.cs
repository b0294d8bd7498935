namespace Lumo.App.UI;

/// <summary>The list in which a post is shown.</summary>
public enum PostEntranceType
{
    UserCenterPanel,
    MainPanelFeedPanelRecommend,
    MainPanelFeedPanelNewest,
    MainPanelFeedPanelFollowing,
    NoticeRemindPanel
}
