/*
 * Tests how avatars, wardrobe lists, role suits, outfits and their paid places behave through the
 * server's HTTP paths, with some direct looks into the wardrobe and the avatar text reader. Most
 * tests make a new person, grant clothes straight into the database with Give, save avatars with
 * Save and read the offered names with Listed. Ownership ties them together: what is granted
 * decides both what a list offers and what a saved avatar may wear. Prices, ids and counts follow
 * from the steps before them, so the order within a test matters.
 */
using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Tests;

public class AvatarTests : ServerTest
{
    const string Placeholder = "https://img.lumo.test/placeholder/lumo-user-image-WholeWhite-1-3.jpg";

    /// <summary>
    /// Asks the server each time instead of keeping the id, because the worn avatar can change
    /// within a test.
    /// </summary>
    async Task<long> CurrentBody(User user) => (long)(await Post(user, "/body/get")).Json["id"]!;

    /// <summary>
    /// Overwrites the avatar being worn, whichever that is at the moment. It hands back the raw
    /// reply, so the caller has to check it with Ok or Refused.
    /// </summary>
    async Task<Reply> Save(User user, string avatar, string thumbnail = "") =>
        await Post(user, "/body/update", ("bodyId", await CurrentBody(user)), ("body", avatar),
            ("bodyThumbnail", thumbnail));

    /// <summary>
    /// Gives the asset names in the server's order, which several tests compare exactly. The body
    /// type sent is 2, the one that /body/get reports after a save with CmOrvinBodyNew.
    /// </summary>
    async Task<string[]> Listed(User user, string list, int showAll = 0, int page = 1, int size = 100) =>
    [
        .. (await Post(user, "/list/panel/avatar/AMD", ("listName", list), ("showAll", showAll), ("bodyType", 2),
            ("pageNo", page), ("pageSize", size))).Json.AsArray().Select(row => (string)row!["assetName"]!),
    ];

    /// <summary>
    /// Grants without a purchase, so no balance changes. Lines are named without the cf_ or cm_ of
    /// an asset: top_tee_gull is the line behind cm_top_tee_gull.
    /// </summary>
    void Give(User user, params string[] lines) => Server.Backend.Db.Write(sql =>
        Array.ForEach(lines, line =>
            Server.Backend.Belongings.Grant(sql, user.Id, Server.Backend.Wardrobe.Line(line, "").Id, "test")));

    [Fact]
    public async Task An_avatar_comes_back_as_it_was_sent()
    {
        var user = Person();
        (await Save(user, Avatar(), Placeholder)).Ok();
        var male = Avatar("cm_top_tee", body: "CmOrvinBodyNew");
        (await Save(user, male)).Ok();

        var body = (await Post(user, "/body/get")).Json;
        // Save sends no body type, and the second save had an empty thumbnail. The reply must
        // still carry type 2 and the picture from the first save.
        Assert.Equal((male, 2, Placeholder),
            ((string?)body["body"], (int)body["bodyType"]!, (string?)body["bodyThumbnail"]));
        (await Save(user, "{")).Refused("couldn't be saved", "A0406");

        // The client takes the sign of Kelvin for a letter, and would show what is not owned.
        (await Save(user, Avatar("cf_top_\u212Anit_sailor"))).Refused("couldn't be saved", "A0406");
        (await Post(Person(), "/body/update", ("bodyId", body["id"]!), ("body", Avatar()))).Refused("owner");
    }

    [Fact]
    public async Task Every_outfit_is_a_look_for_who_owns_all_of_it()
    {
        var (user, showcase) = (Person(), Server.Backend.Showcase);
        // One person collects all suits in turn, so earlier pieces stay owned. The list is
        // therefore read again for each suit after all pieces but the first are granted, and the
        // missing piece must then add exactly one look.
        foreach (var suit in showcase.Suits.Values)
        {
            string[] pieces = [.. showcase.Pieces(suit).Select(piece => piece.Line)];
            Give(user, pieces[1..]);
            var before = await Listed(user, "presetlist_suit");
            Give(user, pieces[0]);
            Assert.Single((await Listed(user, "presetlist_suit")).Except(before));
        }
    }

    /// <summary>
    /// Each pair spoils one spot of an otherwise readable avatar: a missing or renamed key, an
    /// unknown or doubled slot, a null, a number out of range, nesting 40 deep, or a text of 256
    /// &lt;&lt; 10 = 262,144 letters.
    /// </summary>
    [Fact]
    public void A_text_that_the_client_could_not_read_is_refused()
    {
        (string Old, string New)[] faults =
        [
            ("\"headAsset\"", "\"head\""),
            ("{\"assetName\":\"CfOrvinHeadNew\"}", "null"),
            ("\"assetName\":\"CfOrvinHeadNew\"", ""),
            ("clothesTop", "clothesCape"),
            ("\"clothesTop\"", "\"9\":{\"assetName\":\"a\"},\"clothesTop\""),
            ("\"clothesTop\"", "\"clothesTop\":{\"assetName\":\"a\"},\"clothesTop\""),
            ("0.5", "1e99"),
            ("0.5", "\"half\""),
            ("[0.5,1]", "null"),
            ("\"config\":[]", "\"config\":[null]"),
            ("\"accessoriesAssets\":[]", "\"accessoriesAssets\":[null]"),
            ("{\"kept\":1}", new string('[', 40) + new string(']', 40)),
            ("{\"kept\":1}", $"\"{new string('a', 256 << 10)}\""),
        ];
        // Replace changes nothing if the old fragment is absent. Read would then not throw and the
        // test would fail, so a pair that no longer fits Avatar() is noticed.
        Assert.All(faults, fault =>
            Assert.Throws<Refusal>(() => AvatarText.Read(Avatar().Replace(fault.Old, fault.New))));
    }

    [Fact]
    public async Task One_wears_and_is_offered_what_is_free_or_owned()
    {
        var user = Person();
        const string RightHoop = """{"assetName":"cn_acc_ear_hoop_right"}""";
        (await Save(user, Avatar(pattern: "pat_clothes_01"))).Ok();
        // Four ways to wear something not owned: a top, the same top in other capitals, a pattern
        // and an accessory. The second shows that spelling must not get round the check.
        foreach (var avatar in new[] { Avatar("cf_top_tee_gull"), Avatar("CF_Top_Tee_Gull"),
            Avatar(pattern: "pat_clothes_07"), Avatar(accessories: RightHoop) })
        {
            (await Save(user, avatar)).Refused("don't own", "A0410");
        }

        // A new account sees just the two free tops, in this order; the paging below builds on it.
        Assert.Equal(["cm_top_tee", "cm_top_shirt"], await Listed(user, "assetlist_clothes_top"));

        // The skirt's own pattern is priced too.
        Give(user, "bottom_skirt_check", "acc_ear_hoop", "top_tee_gull");
        (await Save(user, Avatar("cf_bottom_skirt_check", "pat_clothes_07", accessories: RightHoop))).Ok();
        // The line granted was acc_ear_hoop, without a side, and it brings the right hoop along.
        Assert.Contains("cn_acc_ear_hoop_right", await Listed(user, "assetlist_accessory_earrings_right"));
        // With the gull tee there are three tops. At two a page, tee and shirt fill page 1, the
        // gull tee stands alone on page 2 and page 3 is empty.
        Assert.Equal(["cm_top_tee_gull"], await Listed(user, "assetlist_clothes_top", page: 2, size: 2));
        Assert.Empty(await Listed(user, "assetlist_clothes_top", page: 3, size: 2));
    }

    [Fact]
    public async Task What_is_made_for_the_other_body_follows_each_thing_when_all_is_asked_for()
    {
        var user = Person();
        // Each top is followed by its counterpart, so the tee pair takes places 1 and 2 and the
        // shirt pair 3 and 4, which is page 2 at size 2.
        Assert.Equal(["cm_top_shirt", "cf_top_shirt"],
            await Listed(user, "assetlist_clothes_top", showAll: 1, page: 2, size: 2));
        // Asking for everything must not add or double a row where the list has nothing separate
        // for the other body.
        Assert.Equal(await Listed(user, "presetlist_arm"), await Listed(user, "presetlist_arm", showAll: 1));

        // A set that is for women only is offered to men with the rest of what is made for women.
        Assert.DoesNotContain("cm_preset_suit_05", await Listed(user, "presetlist_suit"));
        Assert.Contains("cf_preset_suit_05", await Listed(user, "presetlist_suit", showAll: 1));
    }

    [Fact]
    public async Task Every_starter_figure_can_be_saved_by_a_new_account_and_then_changed()
    {
        var figures = Directory.GetFiles(Path.Combine(Server.Options.CatalogueFolder, "outfits"),
            "*default_character*");
        // Checked before the loop, which would pass without testing anything if the pattern found
        // no files.
        Assert.Equal(7, figures.Length);
        foreach (var figure in figures.Select(File.ReadAllText))
        {
            // A new person for each figure, so that nothing saved or owned earlier can help the
            // next one. A figure without boots is left as it is by Replace and simply saved twice.
            var user = Person();
            (await Save(user, figure, Placeholder)).Ok();
            (await Save(user, figure.Replace("_shoes_boots", "_shoes_sneakers"))).Ok();
        }
    }

    [Fact]
    public async Task No_list_of_the_editors_is_empty_for_a_new_account()
    {
        var user = Person();
        foreach (var list in Server.Backend.Wardrobe.Lists) Assert.NotEmpty(await Listed(user, list.Key));
        Assert.StartsWith("cm_preset_suit_", (await Listed(user, "presetlist_suit"))[0]);
        // A list name the wardrobe does not know gives an empty list, not a refusal.
        Assert.Empty(await Listed(user, "assetlist_clothes_cape"));

        async Task<string> Colours(string list) =>
            (await Post(user, "/list/panel/color", ("listName", list))).Ok().Text;
        // Exactly 24 colours, each of eight upper-case hex digits.
        Assert.Matches("""^\[(\{"color":"[0-9A-F]{8}"\},?){24}\]$""", await Colours("colorlist_skincolor"));
        Assert.Equal(await Colours(""), await Colours("colorlist_unknown"));
        Assert.NotEqual(await Colours(""), await Colours("colorlist_skincolor"));
    }

    [Fact]
    public async Task A_role_suit_opens_piece_by_piece()
    {
        var user = Person();
        (await Save(user, Avatar(body: "CmOrvinBodyNew"))).Ok();
        // The mall continues after the given id. Six rows are asked for after id 6 and only 7 and
        // 8 come, so the list ends there.
        Assert.Equal(new long[] { 7, 8 },
            (await Post(user, "/body/suit/list/mall", ("lastVirtualId", 6), ("pageSize", 6))).Ids);
        Assert.Empty((await Post(user, "/body/suit/list/personal", ("lastId", 0))).Ids);

        // Two of the six pieces: the suit now shows up as personal with progress [2,6] and status
        // 1, and the first of its three tales opens. The second tale still asks for 4 pieces, and
        // the whole figure for all of them.
        Give(user, "coat_rain_post", "acc_hat_cap_post");
        var suit = Assert.Single((await Post(user, "/body/suit/list/personal", ("lastId", 0))).Data.AsArray())!;
        Assert.Equal(("[2,6]", 1, 2), (suit["progress"]!.ToJsonString(), (int)suit["status"]!, (int)suit["bodyType"]!));
        Assert.Equal([1, 0, 0],
            (await Post(user, "/body/suit/tale", ("suitId", 1))).Data.AsArray().Select(row => (int)row!["unlock"]!));
        Assert.StartsWith("It rained", (string?)(await Post(user, "/body/suit/tale/content", ("taleId", 11))).Data);
        (await Post(user, "/body/suit/tale/content", ("taleId", 12))).Refused("4 pieces");
        (await Post(user, "/body/suit/get-body-config", ("suitId", 1))).Refused("Collect all");
        var extras = (await Post(user, "/body/suit/items", ("suitId", 1))).Data["extraItems"]!.AsArray();
        Assert.Equal([(true, true), (false, true)],
            extras.Select(item => ((bool)item!["isOwn"]!, (string?)item["description"] != "")));

        // The other four make 2 + 4 = 6. Status goes from 1 to 2, and the figure refused above is
        // handed out and can be saved, since everything priced in it is now owned.
        Give(user, "top_shirt_post", "bottom_shorts_post", "shoes_boots_post", "acc_held_bag_post");
        Assert.Equal(2, (int)(await Post(user, "/body/suit/", ("suitId", 1))).Data["character"]!["status"]!);
        var figure = (string)(await Post(user, "/body/suit/get-body-config", ("suitId", 1))).Data["bodyConfig"]!;
        Assert.Contains("cm_coat_rain_post", figure);
        (await Save(user, figure)).Ok();
    }

    [Fact]
    public void A_role_suit_wears_nothing_priced_but_its_pieces()
    {
        var wardrobe = Server.Backend.Wardrobe;
        foreach (var suit in Server.Backend.Catalogue.Json<RoleSuit[]>(RoleSuit.File))
        {
            // Sorted on both sides because the comparison minds the order. If a figure wore
            // another priced thing, someone who had collected the whole suit would be refused when
            // saving it.
            var pieces = suit.Common.Concat(suit.Extra).Select(line => wardrobe.Line(line, "").Id).Order();
            Assert.All(Enum.GetValues<BodyType>(), body =>
                Assert.Equal(pieces, wardrobe.Priced(wardrobe.Figure(suit.Figure(body))).Order()));
        }
    }

    [Fact]
    public async Task Avatar_places_get_dearer_and_are_sold_at_the_shown_price_only()
    {
        var user = Person();
        Task<Reply> Buy(int price) => Post(user, "/user/body-slot/purchase", ("price", price), ("currencyType", 2));
        var bought = (await Buy(60)).Data;
        // 240 left after paying 60 means 300 at the start. Paying 90 and 120 leaves 30, too little
        // for the 160 asked next. The repeated 60 is refused because the price has moved on to 90.
        Assert.Equal((4, 240), ((int)bought["bodySlotCount"]!, (int)bought["propertyAmount"]!));
        (await Buy(60)).Refused("price has just changed");
        (await Buy(90)).Ok();
        (await Buy(120)).Ok();
        (await Buy(160)).Refused("diamonds", "A0411");

        // The refused purchase changed nothing: the price is still 160, and three purchases have
        // raised the count from 3 to 6.
        var offer = (await Get(user, "/user/body-slot/")).Data;
        Assert.Equal((160, 4), ((int)offer["price"]!, (int)offer["remainPurchaseCount"]!));
        Assert.Equal("6", (await Get(user, "/body/slot/count")).Text);
    }

    [Fact]
    public async Task Outfits_are_kept_listed_by_body_and_limited_by_their_places()
    {
        var user = Person();
        Task<Reply> Keep(string name, int body = 1, string config = """{ "a": 1 }""") =>
            Post(user, "/user/suit/save", ("suitConfig", config), ("name", name), ("bodyType", body),
                ("thumbnail", Placeholder));
        (await Keep("")).Refused("name", "A0201");
        (await Keep(new string('a', 21))).Refused("name", "A0201");
        (await Keep("Torn", config: "{")).Refused("read");
        // Body types alternate: outfits 1, 3 and 5 get type 2, outfits 2 and 4 get type 1. They
        // fill all five places, so a sixth needs a purchase.
        for (var i = 1; i <= 5; i++) (await Keep($"Look {i}", body: 1 + i % 2)).Ok();
        (await Keep("Sixth")).Refused("No free slot");
        (await Post(user, "/user/suit/purchase", ("price", 1), ("currencyType", 1))).Refused("price");
        (await Post(user, "/user/suit/purchase", ("price", 200), ("currencyType", 1))).Ok();
        (await Keep("Sixth")).Ok();

        // Newest first and only type 1: 6, 4 and 2 match, and the page size cuts off 2.
        Assert.Equal(new long[] { 6, 4 },
            (await Get(user, "/user/suit/list?pageSize=2&lastId=0&showAll=0&bodyType=1")).Ids);
        // With showAll the body type no longer filters, and lastId=4 leaves the older ids 3, 2 and
        // 1.
        Assert.Equal(new long[] { 3, 2, 1 },
            (await Get(user, "/user/suit/list?pageSize=20&lastId=4&showAll=1&bodyType=1")).Ids);
        (await Post(user, "/user/suit/name/update", ("suitId", 2), ("name", "Sunday"))).Ok();
        var outfit = (await Get(user, "/user/suit/?suitId=2")).Data;
        Assert.Equal(("Sunday", """{ "a": 1 }"""), ((string?)outfit["name"], (string?)outfit["suitConfig"]));

        (await Post(Person(), "/user/suit/delete", ("suitId", 2))).Refused("owner");
        // Deleting again is accepted but must free only one place: of 6 places, 5 stay used and 1
        // remains.
        for (var times = 0; times < 2; times++) (await Post(user, "/user/suit/delete", ("suitId", 2))).Ok();
        Assert.Equal("""{"totalCount":6,"usedCount":5,"remainCount":1}""",
            (await Get(user, "/user/suit/count")).Data.ToJsonString());
    }

    [Fact]
    public async Task Avatars_fill_their_slots_and_the_current_one_stays()
    {
        var user = Person();
        var first = await CurrentBody(user);
        // Adding does not change what is worn, which is why the first avatar is still refused as
        // "wearing" after two more have been added.
        Task<Reply> Add() =>
            Post(user, "/body/add", ("body", Avatar()), ("bodyThumbnail", Placeholder), ("bodyType", 1), ("style", 0));
        (await Post(user, "/body/delete", ("bodyId", first))).Refused("has to stay");
        var (second, third) = ((long)(await Add()).Json["id"]!, (long)(await Add()).Json["id"]!);
        (await Add()).Refused("No free slot");

        (await Post(user, "/body/delete", ("bodyId", first))).Refused("wearing");
        (await Post(user, "/body/set", ("bodyId", third))).Ok();
        // Possible only now that the third avatar is worn. The second round finds it already gone
        // and must succeed as well.
        for (var times = 0; times < 2; times++) (await Post(user, "/body/delete", ("bodyId", first))).Ok();
        Assert.Equal([second, third], (await Get(user, "/body/list")).Ids);
        Assert.Equal(third, await CurrentBody(user));
    }
}
