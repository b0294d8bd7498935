/*
 * Draws the rows of motions for two people and keeps them up to date while the list exists.
 * Network notices, registered in OnCreated and removed in OnDestroyed, drive the updates: a
 * changed action only redraws the active cells, while a changed friendship first rewrites the lock
 * status in the list's records and then redraws.
 */
using Lumo.App.CreatePanel;
using Lumo.App.Data;

namespace Lumo.App.InteractPanel;

/// <summary>Fills the list of what the own avatar can do with another, and follows how close the two are.</summary>
public class InteractScrollController : ListController
{
    static readonly string[] Changes =
    [
        LumoNotification.ACTIONCANCELED, LumoNotification.ACTIONMEMBERCHANGE, LumoNotification.STARTPLAYACTIONLATER
    ];

    public ActionWorldBigCell cell;
    public ActionInteractWorldBigCellAndHeader head_and_body_cell;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>
    /// A row whose first motion has OpensLevel gets the cell with the header. The data source makes
    /// just these rows 120 higher than bigCellSize, so both must go by the same flag.
    /// </summary>
    public override ListCell GetCellForData(object? data) =>
        data is CreateAMD_CommonData[] and [MotionAsset { OpensLevel: true }, ..] ? head_and_body_cell : cell;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data) =>
        ((ActionWorldBigCell)cell).SetData((CreateAMD_CommonData[])data.data!, Pictures, List);

    /// <summary>The teams hear of it in the same moment, so the cells look at them afterwards.</summary>
    public async void OnActionChanged(object change)
    {
        await Wait.FrameEnd();
        // The list may have been destroyed during the wait.
        if (this) List.RefreshActiveCellViews();
    }

    public void OnFriendshipChanged(long userId)
    {
        if (userId != Get<MotionWorldDataSource>()!.destId) return;
        // A user without data counts as level 0, which locks each motion that needs a higher one.
        var level = UserDataManager.Instance.GetData(userId)?.friendshipLevel ?? 0;
        foreach (var asset in List.dataList.SelectMany(row => (CreateAMD_CommonData[])row.data!))
        {
            var action = ((MotionAsset)asset).Action;
            // At level 3, a motion that needs 4 becomes LOCKED whatever it was before. One that
            // needs 2 changes only if it was LOCKED: to UNLOCKED at price 0, otherwise to
            // CAN_UNLOCK, so that what is already bought stays bought.
            if (level < action.friendshipLevel) action.actionLockStatus = ActionLockStatus.LOCKED;
            else if (action.actionLockStatus == ActionLockStatus.LOCKED)
                action.actionLockStatus = action.price == 0 ? ActionLockStatus.UNLOCKED : ActionLockStatus.CAN_UNLOCK;
        }

        List.RefreshActiveCellViews();
    }

    protected override void OnCreated()
    {
        foreach (var change in Changes)
            Network.RegisterNoticeObserver(change, nameof(OnActionChanged), this, typeof(object));
        Network.RegisterNoticeObserver(
            LumoNotification.PLAYERFRIENDSHIPLEVELCHANGE, nameof(OnFriendshipChanged), this, typeof(long));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The network manager may be gone before this component, and then there is nothing to
        // unregister from.
        if (!Network) return;
        foreach (var change in Changes) Network.RemoveNoticeObserver(change, this);
        Network.RemoveNoticeObserver(LumoNotification.PLAYERFRIENDSHIPLEVELCHANGE, this);
    }
}
