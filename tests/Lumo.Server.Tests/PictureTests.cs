using System.Text.RegularExpressions;

namespace Lumo.Server.Tests;

public class PictureTests : ServerTest
{
    [Fact]
    public async Task Every_picture_and_track_that_the_catalogue_names_can_be_loaded()
    {
        var user = Person();
        var wardrobe = Server.Backend.Wardrobe;
        Server.Backend.Db.Write(sql => wardrobe.Lists.SelectMany(list => list).ToList()
            .ForEach(item => Server.Backend.Belongings.Grant(sql, user.Id, item.Id, "test")));

        Switches.Do("popups");
        List<Reply> replies = [await Get(user, "/user/body-slot/"), await Post(user, "/popup/list"),
            await Get(user, "/stream/newest/list?pageSize=100")];
        foreach (var list in (string[])["/mall/categories", "/mall/items?pageSize=100", "/gacha/entrances",
            "/gacha/pool?gachaPoolId=1", "/gacha/pool?gachaPoolId=2", "/cash/product/list?type=0",
            "/cash/product/list?type=1", "/cash/product/list?type=2", "/mission/login/list/v2",
            "/mission/daily/list/v2", "/mission/type/list"])
        {
            replies.Add(await Post(user, list));
        }

        foreach (var body in (int[])[1, 2])
        {
            Sql("UPDATE body SET body_type = ?2 WHERE account = ?1", user.Id, body);
            replies.Add(await Post(user, "/body/suit/list/mall"));
            foreach (var list in wardrobe.Lists) replies.Add(await Page("avatar/AMD", list.Key, body));
        }

        foreach (var tab in Server.Backend.Catalogue.Table("tabs.txt", row => row[1]))
        {
            foreach (var kind in (string[])["item/action", "AMD", "music"])
            {
                replies.Add(await Page("creation/" + kind, tab, 0));
            }
        }

        foreach (var category in Server.Backend.Catalogue.Table("categories.txt", row => row[0]))
        {
            replies.Add(await Post(user, "/list/panel/creation/list/tabs", ("primaryCategory", category)));
        }

        foreach (var resident in Server.Backend.Residents.All)
        {
            replies.Add(await Get(user, $"/user/?userId={resident.Id}"));
        }

        var files = replies
            .SelectMany(reply => Regex.Matches(reply.Ok().Text, "https://(img|assets).lumo.test([^\"]+)"))
            .Select(address => (Site: address.Groups[1].Value, Path: address.Groups[2].Value)).ToHashSet();
        Assert.True(files.Count > 600);
        string[] kinds = ["/popup_", "/post_", "/bg_", "/music/", "/goods_", "/gem_", "/mission_"];
        Assert.All(kinds, kind => Assert.Contains(files, file => file.Path.StartsWith(kind)));
        files.Add(("assets", "/kuvo/share/logo.png"));
        files.UnionWith(Server.Backend.FirstFeed.Mentions.Select(mention => ("img", $"/mention_{mention.Id}.jpg")));
        files.UnionWith(from gender in "01"
                        from figure in "013"
                        select ("img", $"/placeholder/lumo-user-image-WholeWhite-{gender}-{figure}.jpg"));
        foreach (var (site, path) in files) Assert.Equal((path, 200), (path, (await Send("HEAD", site, path)).Status));

        Task<Reply> Page(string kind, string list, int body) =>
            Post(user, "/list/panel/" + kind, ("listName", list), ("bodyType", body), ("pageSize", 100));
    }

    private protected override void Configure(ServerOptions options) =>
        options.HostFolder = Path.Combine(options.CatalogueFolder, "..", "host");
}
