/*
 * Tests the lists of motions in a world: those for two, parted by friendship, and those that have
 * to be paid for. Open joins the world, shows a list from its template and loads it for a partner,
 * where 0 means nobody. The tests then read the rows through Row, and play the server's part with
 * mapped replies and notifications, while Heard gives the requests that the app has sent so far.
 */
using Com.Orvin.Protobuf.User;
using Com.Orvin.Protobuf.World.Action;
using Com.Orvin.Protobuf.Common;
using Lumo.App.CreatePanel;
using Lumo.App.Data;
using ActionLockStatus = Lumo.App.Data.ActionLockStatus;

namespace Lumo.Client.Tests;

/// <summary>The motions that a world offers, alone and with somebody else.</summary>
public class WorldMotionTests : WorldConnectionTest
{
    const long Partner = 1002;

    UIScrollView Open(string template, string list, long partner)
    {
        // The motion that makes friends is known by its name.
        Settings.Set("language", "en");
        Join();
        var shown = Show($"UICells/{template}").Get<UIScrollView>()!;
        // Partner and list name must be set before LoadLatestData, which loads by them.
        var source = shown.Get<MotionWorldDataSource>()!;
        (source.destId, source.ListName) = (partner, list);
        shown.LoadLatestData();
        Until(() => shown.dataList.Count > 0 && !shown.loading);
        return shown;
    }

    static ActionMetaData[] Row(UIScrollViewData row) =>
        [.. ((CreateAMD_CommonData[])row.data!).Select(asset => ((MotionAsset)asset).Action)];

    [Fact]
    public void What_two_can_do_is_parted_by_how_close_they_are()
    {
        var list = Open("InteractList", "actionlist_pair", Partner);
        Play("wait cell1\nwait 1\npicture world-pair");

        var rows = list.dataList.ConvertAll(row => (row.cellSize, Actions: Row(row)));
        Assert.All(rows, row => Assert.Single(row.Actions.Select(action => action.friendshipLevel).Distinct()));
        // A row opens a group if its level differs from that of the row before. With levels 1, 1,
        // 2 only the third does; the very first row never counts. Exactly these rows have the size
        // 291.
        var opening = rows.Where((row, i) => i > 0 && row.Actions[0].friendshipLevel != rows[i - 1].Actions[0].friendshipLevel);
        Assert.Equal(opening, rows.Where(row => row.cellSize == 291));
        // The motion that makes friends is kept by its id and does not appear among the rows.
        Assert.NotEqual(0, list.Get<MotionWorldDataSource>()!.add_friendID);
        Assert.DoesNotContain(LumoAddFriendMessage.AddFriendName, rows.SelectMany(row => row.Actions).Select(action => action.displayName));

        var close = rows.SelectMany(row => row.Actions).First(action => action is { friendshipLevel: 2, price: > 0 });
        Assert.Equal(ActionLockStatus.LOCKED, close.actionLockStatus);
        // The data is changed before the notification, which carries only the id. The entry
        // fetched earlier must change in place, without loading the list again.
        UserDataManager.Instance.UpdateData(new() { id = Partner, friendshipLevel = 2 });
        Network.SendNotification(LumoNotification.PLAYERFRIENDSHIPLEVELCHANGE, Partner);
        Assert.Equal(ActionLockStatus.CAN_UNLOCK, close.actionLockStatus);
        Play("wait 0.5\npicture world-pair-friends");
    }

    [Fact]
    public void A_motion_that_costs_something_is_bought_before_it_begins()
    {
        // The reply reads this variable when a request comes, so setting it later changes the
        // answers from then on. With "1014" a tap leads to the dialog for buying.
        var answer = "1014";
        Server.Switches.Map(LumoMsgType.ClickActionReq, _ => new ClickActionResp { Resp = new() { Code = answer }, EventId = 7 });
        Server.Switches.Map(LumoMsgType.PayForActionReq,
            _ => new PayForActionResp { Resp = new() { Code = "0" }, CurrencyType = UserPropertyTypePb.Coin });
        var list = Open("WorldMotionList", "actionlist_dance", partner: 0);
        var row = Row(list.dataList[0]);
        Play("wait cell1\nwait 1\npicture world-motions");

        Play("tap cell1\nwait PopupDialog2ButtonsMultiContent\npicture world-buy\ntap button1\nwait gone PopupDialog2ButtonsMultiContent");
        Until(() => Heard(LumoMsgType.PayForActionReq).Length == 1);

        Play("tap cell1\nwait PopupDialog2ButtonsMultiContent\ntap button2");
        // Both buttons of the dialog send a payment, and Heard counts from the start, so this is
        // the second.
        Until(() => Heard(LumoMsgType.PayForActionReq).Length == 2);
        Play("wait 0.5\npicture world-bought");
        Assert.Equal(ActionLockStatus.UNLOCKED, row[0].actionLockStatus);

        answer = "0";
        Play("tap cell2");
        // Three taps on cells, three requests: buying does not send one of its own.
        Until(() => Heard(LumoMsgType.ClickActionReq).Length == 3);
        var sent = ClickActionReq.Parser.ParseFrom(Heard(LumoMsgType.ClickActionReq)[^1].Payload);
        // Nobody else takes part, so DestId is 0.
        Assert.Equal(((ulong)row[1].id, 0ul, true), (sent.ActionId, sent.DestId, sent.IsRepeated));
    }
}
