using Lumo.Server.Avatars;
using Lumo.Server.Http;

namespace Lumo.Server.Tests;

public class AvatarTests : ServerTest
{
    const string Placeholder = "https://img.lumo.test/placeholder/lumo-user-image-WholeWhite-1-3.jpg";

    async Task<long> CurrentBody(User user) => (long)(await Post(user, "/body/get")).Json["id"]!;

    async Task<Reply> Save(User user, string avatar, string thumbnail = "") =>
        await Post(user, "/body/update", ("bodyId", await CurrentBody(user)), ("body", avatar), ("bodyThumbnail", thumbnail));

    async Task<string> Listed(User user, string list, int showAll = 0) => string.Join(' ',
        (await Post(user, "/list/panel/avatar/AMD", ("listName", list), ("showAll", showAll), ("bodyType", 2))).Json.AsArray().Select(row =>
            row!["assetName"]));

    [Fact]
    public async Task An_avatar_comes_back_as_it_was_sent()
    {
        var user = Person();
        (await Save(user, Avatar(), Placeholder)).Ok();
        var male = Avatar("cm_top_tee", body: "CmOrvinBodyNew");
        (await Save(user, male)).Ok();

        var body = (await Post(user, "/body/get")).Json;
        Assert.Equal((male, 2, Placeholder), ((string?)body["body"], (int)body["bodyType"]!, (string?)body["bodyThumbnail"]));
        (await Save(user, "{")).Refused("couldn't be saved", "A0406");
        (await Post(Person(), "/body/update", ("bodyId", body["id"]!), ("body", Avatar()))).Refused("owner");
    }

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
        Assert.All(faults, fault => Assert.Throws<Refusal>(() => AvatarText.Read(Avatar().Replace(fault.Old, fault.New))));
    }

    [Fact]
    public async Task One_wears_and_is_offered_what_is_free_or_owned()
    {
        var user = Person();
        const string RightHoop = """{"assetName":"cn_acc_ear_hoop_right"}""";
        (await Save(user, Avatar(pattern: "pat_clothes_01"))).Ok();
        foreach (var avatar in new[] { Avatar("cf_top_silk"), Avatar("CF_Top_Silk"), Avatar(pattern: "pat_clothes_07"),
            Avatar(accessories: RightHoop) })
        {
            (await Save(user, avatar)).Refused("don't own", "A0410");
        }

        Assert.Equal("cm_top_tee", await Listed(user, "assetlist_clothes_top"));
        (await Save(user, Avatar("cf_top_school"))).Ok();
        Assert.Equal("cf_top_tee cm_top_tee cf_top_school cm_top_school", await Listed(user, "assetlist_clothes_top", showAll: 1));

        Server.Backend.Db.Write(sql => Array.ForEach([2, 4], item => Server.Backend.Belongings.Grant(sql, user.Id, item, "test")));
        (await Save(user, Avatar("cf_top_silk", "pat_clothes_07", accessories: RightHoop))).Ok();
        Assert.Equal("cn_acc_ear_hoop_right", await Listed(user, "assetlist_accessory_earrings_right", showAll: 1));
    }

    [Fact]
    public async Task Avatars_fill_their_slots_and_the_current_one_stays()
    {
        var user = Person();
        var first = await CurrentBody(user);
        Task<Reply> Add() => Post(user, "/body/add", ("body", Avatar()), ("bodyThumbnail", Placeholder), ("bodyType", 1), ("style", 0));
        (await Post(user, "/body/delete", ("bodyId", first))).Refused("has to stay");
        var (second, third) = ((long)(await Add()).Json["id"]!, (long)(await Add()).Json["id"]!);
        (await Add()).Refused("No free place");

        (await Post(user, "/body/delete", ("bodyId", first))).Refused("wearing");
        (await Post(user, "/body/set", ("bodyId", third))).Ok();
        (await Post(user, "/body/delete", ("bodyId", first))).Ok();
        Assert.Equal([second, third], (await Get(user, "/body/list")).Ids);
        Assert.Equal(third, await CurrentBody(user));
    }
}
