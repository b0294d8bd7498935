using Lumo.App.Data;

namespace Lumo.App.UI;

/// <summary>The row of a post.</summary>
public record PostFeedData
{
    public required PostDataSingleInstanced post;
    public PostEntranceType entranceType;

    /// <summary>The row's height with the text folded, and with all of it. Equal when nothing is to unfold.</summary>
    public int collapsedSize, expandedSize;

    public bool expanded;

    /// <summary>The list offers posts of people whom the user need not know.</summary>
    public bool IsInPublicFeed => entranceType
        is PostEntranceType.MainPanelFeedPanelRecommend or PostEntranceType.MainPanelFeedPanelNewest;
}
