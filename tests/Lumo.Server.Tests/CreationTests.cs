/*
 * Covers what a creator picks from: backgrounds, shots, effects, music and motions, and the saved
 * combinations of motions. Tabs asks for the tabs of a category, and the list name found in a tab
 * is then used to page through its rows; Actions does the same for motions, optionally with a
 * friend. Several tests depend on what the server keeps between requests, such as a payment or the
 * friend named on page 1, so their requests must run in this order.
 */
using System.Text.Json.Nodes;

namespace Lumo.Server.Tests;

public class CreationTests : ServerTest
{
    const int Idol = 500014, Ballet = 500020;

    /// <summary>
    /// A partner of 0 means that no friend is named. Pages hold 20 rows, which the test of motions
    /// for two relies on when it cuts its list at 20.
    /// </summary>
    async Task<List<JsonNode>> Actions(User user, string list, long partner = 0, int page = 1) =>
    [
        .. (await Post(user, "/list/panel/creation/item/action", ("listName", list), ("pageNo", page), ("pageSize", 20),
            ("destId", partner)))
            .Data.AsArray().OfType<JsonNode>(),
    ];

    /// <summary>
    /// The category is an object because it may be sent as a number, such as 101, or as a word.
    /// </summary>
    async Task<JsonArray> Tabs(User user, object category) =>
        (await Post(user, "/list/panel/creation/list/tabs", ("primaryCategory", category))).Data.AsArray();

    [Fact]
    public async Task Backgrounds_page_by_their_last_id_although_the_page_size_changes()
    {
        var user = Person();
        var list = (string)(await Tabs(user, 101))[1]!["listName"]!;
        Task<Reply> Page(int number, int size, long last) => Post(user, "/list/panel/creation/AMD",
            ("listName", list), ("pageNo", number), ("pageSize", size), ("lastId", last));

        var all = (await Page(1, 100, 0)).Ids;
        var first = await Page(1, 20, -1);
        // More than 20, so that a second page exists, and at most 20 + 25 = 45, so that two pages
        // hold everything and the third is empty.
        Assert.InRange(all.Length, 21, 45);
        Assert.Equal(all[..20], first.Ids);
        // Counting by page number at size 25 would start at row 26 and lose five rows. Going by
        // the last id starts at row 21.
        Assert.Equal(all[20..], (await Page(2, 25, first.Ids[^1])).Ids);
        Assert.Empty((await Page(3, 25, all[^1])).Ids);
        // A later page without a last id gives nothing instead of starting over.
        Assert.Empty((await Page(2, 25, 0)).Ids);
        Assert.Equal(101, (int)first.Json[0]!["category"]!);
    }

    [Theory]
    [InlineData("101", 101, "scene 9, picture 0, sky 0")]
    [InlineData("镜头", 103, "still 2, move 2")]
    [InlineData("effects", 104, "effect 3 4, lut 4, text 5, sticker 6")]
    public async Task A_picker_is_known_by_code_or_word_and_its_lists_hold_their_kinds(
        string word, int code, string kinds)
    {
        var (user, found) = (Person(), new List<string>());
        foreach (var tab in await Tabs(user, word))
        {
            var list = (string)tab!["listName"]!;
            var rows = (await Post(user, "/list/panel/creation/AMD", ("listName", list), ("pageSize", 50)))
                .Json.AsArray().OfType<JsonNode>().ToList();
            // Builds one entry for each tab from the second part of its list name and the distinct
            // loading types of its rows: effectlist_lut with rows of type 4 becomes "lut 4".
            found.Add(string.Join(' ', rows.Select(row => $"{row["loadingType"]}").Distinct()
                .Prepend(list.Split('_')[1])));

            // The tab repeats the category just as it was asked for, while the rows below carry
            // the numeric code.
            Assert.Equal(word, (string?)tab["primaryCategory"]);
            Assert.All(rows, row => Assert.Equal(code, (int)row["category"]!));
            if (list == "effectlist_lut") Assert.Contains(rows, row => (string?)row["weight"] == "0.8");
        }

        Assert.Equal(kinds, string.Join(", ", found));
        Assert.Equal("A0100", (await Post(user, "/list/panel/creation/list/tabs", ("primaryCategory", 107))).Code);
    }

    [Fact]
    public async Task The_pickers_and_the_music_box_see_the_same_tracks_and_the_last_tab_is_the_local_one()
    {
        var user = Person();
        var tabs = await Tabs(user, 105);
        Task<Reply> Page(int number) => Post(user, "/list/panel/creation/music",
            ("listName", tabs[1]!["listName"]!), ("pageNo", number), ("pageSize", 2));

        var folder = (await Get(user, "/asset/music/type?dirNameType=1")).Json.AsArray().Select(id => (long)id!);
        // Page 2 at two a page must be the third and fourth track of the folder, so both paths
        // share one order.
        Assert.Equal(folder.Skip(2).Take(2), (await Page(2)).Ids);
        var backwards = folder.Reverse().ToArray();
        // Asked for in reverse to show that the answer keeps the order of the request. One unknown
        // id, as 7 below, refuses the whole request.
        Assert.Equal(backwards, (await Get(user, $"/asset/music/ids?idList={string.Join(',', backwards)}")).Ids);
        Assert.Equal("A0100", (await Get(user, $"/asset/music/ids?idList={backwards[0]},7")).Code);

        // Rooms find the tab that they must hide by its title.
        var file = Path.Combine(Server.Options.CatalogueFolder, "../resources/Configs/Localization/English.bytes");
        var title = JsonNode.Parse(File.ReadAllText(file))!["TextDictionary"]!["TabDataSource/PrepareScrollViewData"];
        // Compared with the client's own English text, since a title that differs would leave the
        // tab visible in rooms.
        Assert.Equal((string?)title, (string?)tabs[^1]!["secondaryCategory"]);
    }

    [Fact]
    public async Task A_motion_is_paid_once_and_then_usable()
    {
        var user = Person();
        var tabs = await Tabs(user, 102);
        var dances = (string)tabs.Single(tab => (string?)tab!["secondaryCategory"] == "Dance")!["listName"]!;
        async Task<int> Status() =>
            (int)(await Actions(user, dances)).Single(action => (int)action["id"]! == Idol)["actionLockStatus"]!;

        Assert.Equal(0, await Status());
        (await Post(user, "/action/click", ("actionItemId", Idol))).Refused("Unlock", "A1011");
        (await Post(user, "/action/pay", ("actionItemId", Idol))).Ok();
        (await Post(user, "/action/pay", ("actionItemId", Idol))).Ok();
        (await Post(user, "/action/click", ("actionItemId", Idol))).Ok();
        // Status went from 0 to 2. The second payment was accepted without taking coins again, so
        // the balance shows a single price.
        Assert.Equal((2, 1520), (await Status(), (int)(await Post(user, "/user/property")).Json["coin"]!));

        // Sets the diamonds just low enough that the next motion cannot be paid.
        Sql("UPDATE wallet SET amount = 59 WHERE currency = 2");
        (await Post(user, "/action/pay", ("actionItemId", Ballet))).Refused("not enough diamonds", "A1017");
        (await Post(user, "/action/click", ("actionItemId", 7))).Refused("resting", "A1011");
    }

    [Fact]
    public async Task Motions_for_two_follow_the_friendship_also_on_pages_that_do_not_name_the_friend()
    {
        var (user, friend) = (Person(), Person());
        Sql("INSERT INTO friendship (low, high, level, at) VALUES (?1, ?2, 2, 0)", user.Id, friend.Id);
        // Only page 1 names the friend. The server has to remember the choice for page 2, whose
        // request sends partner 0.
        List<JsonNode> all = [.. await Actions(user, "actionlist_pair", friend.Id),
            .. await Actions(user, "actionlist_pair", page: 2)];

        Assert.Equal("pair_add_friend", (string?)all[0]["amdList"]![0]!["assetName"]);
        // Makes sure page 2 really has motions that need level 2; otherwise the check below could
        // pass there without the friend being remembered.
        Assert.Contains(all[20..], action => (int)action["friendshipLevel"]! == 2);
        // With friendship level 2, a motion needing more is locked (0), a priced one within reach
        // can be bought (1) and a free one is usable (2).
        Assert.All(all, action => Assert.Equal(
            (int)action["friendshipLevel"]! > 2 ? 0 : (int)action["price"]! > 0 ? 1 : 2,
            (int)action["actionLockStatus"]!));

        // Asking for page 1 without a friend clears the remembered one, so on page 2 every motion
        // that needs a friendship is locked again.
        await Actions(user, "actionlist_pair");
        var withNobody = await Actions(user, "actionlist_pair", page: 2);
        Assert.All(withNobody.Where(action => (int)action["friendshipLevel"]! > 0),
            action => Assert.Equal(0, (int)action["actionLockStatus"]!));
    }

    [Fact]
    public async Task Twenty_combinations_are_kept_for_their_owner()
    {
        var user = Person();
        Task<Reply> Insert(string data = """[ {"clip": 1} ]""") =>
            Post(user, "/motion/insert", ("combineName", "Show"), ("cropClipData", data));
        (await Insert("clips")).Refused("read");
        // Twenty is the limit, and the text refused before must not take one of the places.
        for (var i = 0; i < 20; i++) (await Insert()).Ok();
        (await Insert()).Refused("Twenty");

        (await Post(Person(), "/motion/delete", ("combineId", 2))).Refused("owner");
        (await Post(user, "/motion/delete", ("combineId", 2))).Ok();
        (await Post(user, "/motion/update", ("combineId", 1), ("combineName", "First"))).Ok();
        // Lists what lies below id 3. Number 2 has been deleted, so only the renamed first is
        // left, its clip text kept to the very spaces.
        var first = Assert.Single((await Get(user, "/motion/list?lastId=3")).Json.AsArray())!;
        Assert.Equal(("First", """[ {"clip": 1} ]"""), ((string?)first["combineName"], (string?)first["cropClipData"]));
        Assert.Equal("19", (await Get(user, "/motion/count")).Text);
    }
}
