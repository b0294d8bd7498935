using Lumo.Server.Data;

namespace Lumo.Server.Tests;

public class MigrationTests : ServerTest
{
    [Fact]
    public async Task A_script_that_came_with_a_merge_runs_whatever_its_number()
    {
        var user = Person("Ada");
        await Change("DROP TABLE booked; DELETE FROM migration WHERE name = '025-booked.sql'");
        Assert.Equal(0, Sql("SELECT count(*) FROM booked"));
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
    }

    [Fact]
    public async Task A_database_from_before_the_names_were_kept_has_seen_what_its_number_says()
    {
        var user = Person("Ada");
        await Change("DROP TABLE migration");
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
    }

    [Fact]
    public async Task What_another_branch_has_changed_is_left_alone()
    {
        var failure = await Assert.ThrowsAsync<ServerStartException>(() =>
            Change("UPDATE migration SET name = '025-kites.sql' WHERE name = '025-booked.sql'"));
        Assert.Contains("newer version", failure.Message);
    }

    async Task Change(string script)
    {
        await Server.StopAsync();
        using (var sql = new Sql(Path.Combine(Root, "data/lumo.db"))) sql.Script(script);
        await Server.RestartAsync();
    }
}
