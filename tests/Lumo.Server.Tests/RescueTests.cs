/*
 * Spoils, deletes or alters the database file of a stopped server and checks what the next start
 * makes of it. Stopping the server writes a copy below data/copies, and a start that finds the
 * file unusable takes the newest copy that is whole. Server.Rescued then tells which copy was
 * taken and where the damaged file went, and it is null after an ordinary start. The file may only
 * be touched between StopAsync and RestartAsync, which is the order that Damage keeps.
 */
using Lumo.Server.Hosting;

namespace Lumo.Server.Tests;

public class RescueTests : ServerTest
{
    string Database => Path.Combine(Root, "data/lumo.db");

    /// <summary>
    /// Overwrites count bytes from offset from with zeros. OpenWrite does not truncate, so
    /// everything outside that range stays as the server left it.
    /// </summary>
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
        // Today is read here and again in the assertion, so a run across midnight still falls
        // within the range.
        var (user, began) = (Person("Ada"), Today());
        Assert.Null(Server.Rescued);
        Server.Backend.Area<Housekeeping>().Run();
        // She comes after the copy that Housekeeping made, so finding her name again proves that
        // the copy written at the stop was used.
        Person("Last of all");
        // Its number puts it ahead of the real copies, but it holds no database, so the search has
        // to pass over it.
        Write("data/copies/999999.2026-01-01.db", "Newer, but damaged too.");

        await Damage(from, count);
        Assert.InRange(Server.Rescued!.Copy!.Value, began, Today());
        Assert.True(File.Exists(Server.Rescued.Damaged));
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
        Assert.Equal("1", (await Get(user, "/user/profile/duplicate/is/?name=Last%20of%20all")).Text);

        await Server.RestartAsync();
        Assert.Null(Server.Rescued);

        DateOnly Today() => DateOnly.FromDateTime(Server.Backend.LocalTime);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public async Task A_database_that_is_gone_comes_back_and_uploads_that_only_it_knew_stay(string? content)
    {
        var user = Person("Ada");
        await Server.StopAsync();
        File.Delete(Database);
        // With null there is no file at all, with "" there is one of zero bytes; both have to
        // count as lost.
        if (content != null) await File.WriteAllTextAsync(Database, content);
        Write("data/copies/999999.2026-01-01.db", "");
        // No row in the restored database knows this upload, and the Housekeeping run below must
        // not take that as a reason to delete it.
        Write("data/objects/lumo-image-001/ab/later", "x");

        await Server.RestartAsync();
        Server.Backend.Area<Housekeeping>().Run();
        Assert.NotNull(Server.Rescued?.Copy);
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
        Assert.True(File.Exists(Path.Combine(Root, "data/objects/lumo-image-001/ab/later")));
    }

    [Fact]
    public async Task After_a_day_with_a_clock_far_ahead_the_newest_copy_is_still_the_last()
    {
        var user = Person("Ada");
        Pass(TimeSpan.FromDays(3650));
        await Server.RestartAsync();
        Pass(TimeSpan.FromDays(-3650));
        await Server.RestartAsync();
        // Only the copy written at the next stop holds Delia, and its date is ten years before
        // that of the copy from the far future. Choosing by date would bring back Ada.
        Sql("UPDATE account SET name = 'Delia' WHERE id = ?1", user.Id);
        await Damage(0, 4096);
        Assert.Equal("Delia", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
    }

    [Fact]
    public async Task A_clock_far_behind_changes_nothing_that_was_written()
    {
        var (user, sleeper) = (Person("Ada"), Person());
        (await Post(sleeper, "/user/deactivate/submit")).Ok();
        var before = Times();
        // The clock goes ten years back, returns, and then moves on two days, with a start and a
        // Housekeeping run at each step.
        foreach (var days in (int[])[-3650, 3650, 1, 1])
        {
            Pass(TimeSpan.FromDays(days));
            await Server.RestartAsync();
            Server.Backend.Area<Housekeeping>().Run();
            (await Post(user, "/user/property")).Ok();
            Assert.Equal(before, Times());
        }

        // Nor does time itself go back when the server starts again.
        Pass(TimeSpan.FromDays(-3650));
        var now = Server.Backend.Now;
        await Server.RestartAsync();
        Assert.InRange(Server.Backend.Now, now, now + 60_000);

        List<long> Times() => Server.Backend.Db.Read(sql => sql.Rows(
            "SELECT created FROM post UNION ALL SELECT deactivated FROM account WHERE deactivated > 0 AND erased IS NULL",
            row => row.GetInt64(0)));
    }

    [Fact]
    public async Task Neither_a_seal_nor_a_copy_that_cannot_be_written_disturbs_the_end()
    {
        var (user, copies) = (Person("Ada"), Path.Combine(Root, "data/copies"));
        // A folder where the seal belongs and a file where the copies' folder belongs make both
        // writes fail, yet the stop has to finish.
        Directory.CreateDirectory(Database + ".seal");
        Directory.Delete(copies, recursive: true);
        await File.WriteAllTextAsync(copies, "in the folder's place");
        await Server.StopAsync();

        File.Delete(copies);
        await Server.RestartAsync();
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
    }

    [Fact]
    public async Task Without_a_copy_all_begins_anew_and_the_damaged_file_is_kept()
    {
        // The stop writes a copy, so it has to come before the folder is deleted. Damage stops the
        // server again, which must not bring forth another copy.
        await Server.StopAsync();
        Directory.Delete(Path.Combine(Root, "data/copies"), recursive: true);
        await Damage(0, 4096);
        Assert.Equal((null, true), (Server.Rescued!.Copy, File.Exists(Server.Rescued.Damaged)));
        (await Post(Person("Ada"), "/user/property")).Ok();
    }

    [Fact]
    public async Task A_single_letter_that_the_disk_has_changed_comes_back_but_a_change_on_purpose_stays()
    {
        var user = Person("Adelaide");
        await Server.StopAsync();
        var (file, written) = (await File.ReadAllBytesAsync(Database), File.GetLastWriteTimeUtc(Database));
        // Changes the first letter at each place where the name is stored: 'A' is 0x41, and 0x41 ^
        // 2 is 0x43, so "Adelaide" becomes "Cdelaide". The loop ends when IndexOf gives -1.
        for (var at = 0; file.AsSpan(at).IndexOf("Adelaide"u8) is >= 0 and var next; at++) file[at += next] ^= 2;
        await File.WriteAllBytesAsync(Database, file);
        // With the old time put back, only the content can betray the change.
        File.SetLastWriteTimeUtc(Database, written);

        await Server.RestartAsync();
        Assert.Equal("Adelaide", await Name());
        Assert.True(File.Exists(Server.Rescued?.Damaged));

        await Server.StopAsync();
        // This change goes through the database and its write time is not put back, so it has to
        // count as intended.
        using (var tool = new Data.Sql(Database)) tool.Run("UPDATE account SET name = 'Delia' WHERE id = ?1", user.Id);
        await Server.RestartAsync();
        Assert.Equal("Delia", await Name());
        Assert.Null(Server.Rescued);

        async Task<string?> Name() => (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"];
    }
}
