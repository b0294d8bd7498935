using Lumo.Server.Hosting;

namespace Lumo.Server.Tests;

public class RescueTests : ServerTest
{
    string Database => Path.Combine(Root, "data/lumo.db");

    async Task Damage(int from, int count)
    {
        await Server.StopAsync();
        using (var file = File.OpenWrite(Database))
        {
            file.Position = from;
            file.Write(new byte[count]);
        }

        await Server.RestartAsync();
    }

    [Theory]
    [InlineData(0, 100)]
    [InlineData(8192, 65536)]
    public async Task A_damaged_database_gives_way_to_the_newest_whole_copy(int from, int count)
    {
        var user = Person("Ada");
        Assert.Null(Server.Rescued);
        Server.Backend.Area<Housekeeping>().Run();
        Person("Too late");
        Write("data/copies/9999-01-01.db", "Newer, but damaged too.");

        await Damage(from, count);
        Assert.Equal(DateOnly.FromDateTime(Server.Backend.LocalTime), Server.Rescued?.Copy);
        Assert.True(File.Exists(Server.Rescued?.Damaged));
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
        Assert.Equal("0", (await Get(user, "/user/profile/duplicate/is/?name=Too%20late")).Text);

        await Server.RestartAsync();
        Assert.Null(Server.Rescued);
    }

    [Fact]
    public async Task Without_a_copy_all_begins_anew_and_the_damaged_file_is_kept()
    {
        await Damage(0, 4096);
        Assert.Equal((null, true), (Server.Rescued!.Copy, File.Exists(Server.Rescued.Damaged)));
        (await Post(Person("Ada"), "/user/property")).Ok();
    }
}
