/*
 * Picks a cell template by the type of a row's data and fills it, leaving unknown types to the
 * base class. The list itself mixes head, posts and placeholders.
 */
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>Fills the page of a person: who they are, and below it their posts.</summary>
public class UserCenterScrollerController : PostScrollViewController
{
    public UserCenterTopCell topPostCellViewPrefab;
    public UserEmptyCell userEmptyCellPrefab, userBlockedPrefab;

    protected override double SettleSeconds => 0.5;

    public override ListCell? GetCellForData(object? data) => data switch
    {
        PostTopFeedData => topPostCellViewPrefab,
        PostEmptyData => userEmptyCellPrefab,
        PostBlockData => userBlockedPrefab,
        _ => base.GetCellForData(data)
    };

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        // The cells for no posts and for a block match neither case and keep what their templates
        // show.
        if (cell is PostCellView post)
            post.SetData(data, List, Pictures, PostType.UserCenter, canEnterUserCenter: false, "");
        else if (cell is UserCenterTopCell top) top.SetData(data, Pictures, List);
    }
}
