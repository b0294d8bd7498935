/*
 * Tests the list of blocked people against a real test server: loading, paging, unblocking,
 * emptying and recovering from errors. The constructor loads the demo, stores a token and sets the
 * server address, which must be in place before requests are made. People are blocked through
 * HttpManager before the panel opens, and the tests then compare the rows in dataList with the
 * names expected to be left. For the long list a mapped route replaces the stored data with
 * generated pages.
 */
using Lumo.App.Net;
using Lumo.App.Panel;
using Lumo.Server;
using Microsoft.AspNetCore.Http;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.Client.Tests;

public class BlockListTests : ClientTest
{
    const string ListPath = "/user/block/list";

    public BlockListTests()
    {
        LoadDemo();
        Prefs.Set(LocalDataStore.UserTokenKey, Server.Switches.SignIn("13800000000", "Me").Token);
        Finish(ServerAddress.Init(ServerType.CN, AppMode.Development));
    }

    static UIScrollView List => UIPanelManager.Instance.currentPanel!.InChildren<UIScrollView>()!;

    /// <summary>
    /// Reads the data behind the list and not the cells, so rows scrolled out of view are included.
    /// </summary>
    static IEnumerable<string?> Names => List.dataList.Select(entry => ((BlackListCellData)entry.data!).user.name);

    [Fact]
    public void Unblocked_people_leave_until_the_list_is_empty()
    {
        Block("Mika", "Juno");
        Open();
        Picture("blocked");
        // Whoever was blocked last stands first.
        Assert.Equal(["Juno", "Mika"], Names);

        // With the answer held back, the rows are reversed under the pending request. Juno stood
        // in the first row when it was tapped, so Juno has to leave, not Mika, who stands there by
        // the time the answer comes.
        using (Server.Switches.Add(new("/user/block/cancel", Outcome.Hold)))
        {
            // The cells change places while the server thinks.
            Play("tap UserBlackListCell[1]/cancelBlockButton");
            List.dataList.Reverse();
            List.RefreshInPlace();
            Frames();
        }

        Play("wait text Unblocked");
        Assert.Equal(["Mika"], Names);
        Play("tap cancelBlockButton\nwait emptyInfo\nwait gone refreshStatus\npicture blocked-empty");

        Block("Remy");
        Play("drag 540 1400 by 0 -500\nwait text Remy\nwait gone emptyInfo\npicture blocked-refreshing");
    }

    [Fact]
    public void Whoever_goes_on_pressing_unblocks_one_person()
    {
        Block("Mika", "Juno", "Remy", "Noa");
        Open();
        // When Noa leaves, Remy moves up under the button that is still being pressed, and must
        // not be unblocked by the remaining presses.
        Play("double UserBlackListCell[1]/cancelBlockButton 0.3 6\nwait text Unblocked");
        Assert.Equal(["Remy", "Juno", "Mika"], Names);
        Play("tap UserBlackListCell[1]/cancelBlockButton");
        // A fresh tap afterwards works again, so the block on repeated presses doesn't last.
        Until(() => List.dataList.Count == 2);
    }

    [Fact]
    public void The_only_person_can_be_unblocked_as_soon_as_they_appear()
    {
        Block("Mika");
        UIPanelManager.Instance.PushPanel(ScreenName.UserBlackListPanel);
        // Unlike Open, this doesn't wait for loading to end, so the tap may come while the list is
        // still busy.
        Until(() => List.dataList.Count > 0 && !UIPanelManager.Instance.PanelChanging);

        Play("tap cancelBlockButton\nwait text Unblocked\nwait emptyInfo");
        Until(() => !List.loading);
    }

    [Fact]
    public void A_list_that_cannot_load_offers_a_retry_until_it_can()
    {
        Block("Mika");
        // Two failures use up the first load and the first retry; the second retry succeeds.
        Server.Switches.Add(new(ListPath, Outcome.Fail) { Times = 2 });
        UIPanelManager.Instance.PushPanel(ScreenName.UserBlackListPanel);

        Play("wait retryPanel\npicture blocked-error\ntap retryPanel/retryButton\ntap retryPanel/retryButton");
        // The first unblocking loses its connection, and the row has to stay so that the second
        // tap can find it.
        Server.Switches.Add(new("/user/block/cancel", Outcome.Drop) { Times = 1 });
        Play("wait gone retryPanel\ntap cancelBlockButton\nwait text \"The connection is shaky. Please try again\"");
        Play("tap cancelBlockButton\nwait emptyInfo");
    }

    [Fact]
    public void Ten_thousand_rows_arrive_in_order_and_scroll_in_a_few_cells_without_allocating()
    {
        MapRows(10_000, pageSize: 500);
        Open();
        var list = List;
        Until(() =>
        {
            // Jumping to the end at each check asks for the next page, until 10,000 rows have come
            // in pages of 500.
            list.scroller.Position = list.scroller.ScrollSize;
            return list.loadedAll;
        });
        Picture("blocked-end");

        Assert.Equal(Enumerable.Range(1, 10_000).Reverse().Select(id => $"Person {id}"), Names);
        var frame = 0;
        // Swings to and fro in steps of 60: the position is 806,000 at frame 0, 800,000 at frame
        // 100 and 806,000 again at frame 200. The way back crosses the same rows, so cells have to
        // be reused in both directions.
        var allocated = AllocatedOver(200, () => list.scroller.Position = 800_000 + 60 * Math.Abs(frame++ % 200 - 100));
        Assert.InRange(list.scroller.Area.Content.Count, 10, 20);
        Assert.Equal(0, allocated);
    }

    static void Open()
    {
        UIPanelManager.Instance.PushPanel(ScreenName.UserBlackListPanel, "1");
        Until(() => List.dataList.Count > 0 && !List.loading);
    }

    void Block(params string[] names)
    {
        foreach (var name in names)
        {
            // The phone number ends in the code of the first letter, 077 for Mika, so names used
            // together need different first letters or they would share an account.
            var person = Server.Switches.SignIn($"13900000{(int)name[0]:000}", name);
            Assert.True(Finish(HttpManager.Instance.BlockUser(person.Id)).Ok);
        }
    }

    void MapRows(int count, int pageSize) => Server.Switches.Map("POST", ListPath, context =>
    {
        // Without a lastId the first page starts at the top: for 10,000 rows before is 10,001 and
        // the ids run from 10,000 to 9,501. The next request sends 9,501 and gets 9,500 downwards;
        // after id 1 the range is empty, which ends the list.
        var before = int.TryParse(context.Request.Form["lastId"], out var lastId) ? lastId : count + 1;
        return context.Response.WriteAsJsonAsync(Enumerable.Range(1, before - 1).Reverse().Take(pageSize)
            .Select(id => new { id, blockId = id, name = $"Person {id}", intro = id % 3 == 0 ? "" : "Here to dance" }));
    });
}
