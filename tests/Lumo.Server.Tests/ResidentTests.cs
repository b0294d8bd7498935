/*
 * Checks the resident accounts that the server brings along: their names in two languages, how
 * they greet a newcomer, and what a restart renews. The tests ask over HTTP as a signed-in person
 * and look into the database where the answers do not tell enough.
 */
namespace Lumo.Server.Tests;

public class ResidentTests : ServerTest
{
    [Fact]
    public async Task Residents_speak_the_askers_language_and_keep_both_names()
    {
        var user = Person();
        var english = (await Get(user, "/user/?userId=1001")).Data;
        var chinese = (await Send("GET", "api", "/user/?userId=1001", user, null, ("lumo-app-channel", "10000"))).Data;
        Assert.Equal(("Mira Vell", "米拉的碗", 5),
            ((string?)english["name"], (string?)chinese["name"], (int)english["followingCount"]!));
        Assert.Contains("本地居民", (string?)chinese["intro"]);

        // Both names are taken, whatever language the asker uses. The first differs only in case,
        // and the last has Cyrillic letters in place of the Latin i and e.
        foreach (var name in (string[])["mira vell", "米拉的碗", "M\u0456ra V\u0435ll"])
        {
            Assert.Equal("1", (await Get(user, $"/user/profile/duplicate/is/?name={name}")).Text);
            (await Post(user, "/user/profile/update", ("name", name))).Refused("already has this name");
        }
    }

    [Theory]
    [InlineData(ResidentMode.Quiet, 7, 3)]
    [InlineData(ResidentMode.Off, 0, 0)]
    public async Task A_newcomer_is_known_once_named(ResidentMode mode, int friends, int followers)
    {
        Server.Options.Residents = mode;
        var user = Person("Rob");
        Switches.Do("no-name");
        var own = (await Post(user, "/user/profile/update", ("name", "Robin"))).Data;
        var requests = Server.Backend.Db.Read(sql => sql.Number("SELECT count(*) FROM friend_request"));
        Assert.Equal(mode == ResidentMode.Off ? 0 : 1, requests);
        Assert.Equal((friends, followers), ((int)own["friendsCount"]!, (int)own["followerCount"]!));
    }

    [Fact]
    public async Task A_later_start_renews_their_avatars_and_keeps_what_happened()
    {
        // The deleted follows stand for something that happened and must stay away, hence 0. The
        // emptied avatar is the residents' own and must come back: all 30 bodies of types 1 and 2
        // then name their own account, such as "resident_1002".
        Sql("DELETE FROM follow WHERE account = 1001");
        Sql("UPDATE body SET config = '{}' WHERE account = 1002");
        await Server.StopAsync();
        await Server.RestartAsync();

        Assert.Equal((0, 30), Server.Backend.Db.Read(sql => (
            sql.Number("SELECT count(*) FROM follow WHERE account = 1001"),
            sql.Number("""
                SELECT count(*) FROM body WHERE config LIKE '%"resident_' || account || '"%' AND body_type IN (1, 2)
                """))));
    }
}
