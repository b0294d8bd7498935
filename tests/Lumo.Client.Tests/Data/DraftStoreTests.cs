/*
 * Checks how drafts are kept on disk: media in ContentFolder, icons and thumbnails beside it, and
 * a scrambled index for each account that lists them in order. Init loads an account's index into
 * DraftDict, saving and deleting change files and index together, and AfterRestart loads it anew
 * to show what really reached the disk. A second file with the extension .copy backs up the index,
 * so tests of a damaged index delete it first. Other tests fill the disk, edit entries or open a
 * second window on the same account.
 */
using System.Text;
using Lumo.App.Data;
using Lumo.Desktop;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class DraftStoreTests : ClientTest
{
    /// <summary>
    /// A key prefix; the number of the error, such as 1 or 5, completes it.
    /// </summary>
    const string NotSaved = LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error;

    public DraftStoreTests() => Drafts.Init(1);

    static DraftDataManager Drafts => DraftDataManager.Instance;

    /// <summary>
    /// Covers both folders, so a test can see leftovers that the index does not mention.
    /// </summary>
    static string[] StoredFiles =>
        [.. new[] { DraftDataManager.ContentFolder, DraftDataManager.IconFolder }
            .SelectMany(Directory.GetFiles).Select(f => Path.GetFileName(f)).Order()];

    [Fact]
    public void Drafts_come_back_in_their_order_with_all_they_held()
    {
        Save("a");
        Save("b", video: true);
        Save("c");
        // The file name alone picks the draft; the folder in the path plays no part.
        Drafts.DeleteDraftPhoto("/anywhere/a.media");
        Save("d");
        // Saving a known name again replaces the entry but keeps its place, so c stays before d.
        Save("c", caption: "第二次");

        Assert.Equal(["b.media", "c.media", "d.media"], AfterRestart());
        Assert.Equal(
            """{"assetName":"b.media","thumbinalName":"b.thumb","iconName":"b.icon","assetSize":7,""" +
            "\"iconSize\":4,\"thumbinalSize\":5,\"content\":\"hi\",\"visible\":2," +
            "\"stickerText\":\"‡wow\",\"useMicrophone\":true,\"shootType\":\"WORLD_SHOOT_VIDEO\"," +
            $"\"checksum\":\"{Drafts.DraftDict["b.media"].checksum}\"}}",
            JsonText.Write(Drafts.DraftDict["b.media"]));
        // Save asks for the microphone each time, but a draft without a thumbnail stores false; b
        // above, which has one, stores true.
        Assert.Equal(
            ("第二次", "", false),
            Drafts.DraftDict["c.media"] is var c ? (c.content, c.thumbinalName, c.useMicrophone) : default);
        Assert.Equal(["b.icon", "b.media", "b.thumb", "c.icon", "c.media", "d.icon", "d.media"], StoredFiles);
        // The index is scrambled on disk, so no file name can be read in it.
        Assert.DoesNotContain("media", File.ReadAllText(Drafts.draftDataPath!));
    }

    [Fact]
    public void Refusals_say_why_and_copy_nothing()
    {
        LoadDemo();
        var file = Folder.Write("work", "x");
        (string Icon, string Thumbnail, string Asset, int Visible, int Error)[] cases =
        [
            ("", "", file, 0, 1), (file, "", "", 0, 1), (file, "", file + "?", 0, 2),
            (file, file + "?", file, 3, 3), (file, "", file, 3, 5)
        ];

        foreach (var (icon, thumbnail, asset, visible, error) in cases)
        {
            var result = Drafts.SaveDraftData(icon, thumbnail, asset, visible, "", "", false, "");
            Assert.Equal((false, Locale.GetText(NotSaved + error)), (result.success, result.error));
        }
        Assert.Empty(StoredFiles);
        Assert.Equal("There are no drafts yet", Drafts.DeleteDraftPhoto("work").error);

        Save("a");
        Assert.Equal("This draft is gone", Drafts.DeleteDraftPhoto("work").error);
        Play("wait text \"Draft not found\"");
    }

    [Fact]
    public void Each_account_has_its_own_drafts()
    {
        Save("mine");
        // Signing in as another user does not switch the store. Until Init runs, drafts still go
        // to account 1, which is why "switched" turns up there.
        DataManager.Instance.userInfo = new() { id = 2 };
        Save("switched");
        Drafts.Init();
        Assert.Empty(Drafts.DraftDict);
        Save("theirs");
        // The accounts have separate indexes but share the media folder, so a name taken by other
        // content is refused rather than overwritten.
        Assert.False(Save("mine", media: "another work of the same name").success);

        Assert.Equal(["mine.media", "switched.media"], AfterRestart());
        Assert.Equal(["theirs.media"], AfterRestart(user: 2));
    }

    [Fact]
    public void Drafts_are_there_in_whichever_window_also_those_that_earlier_versions_kept_in_one()
    {
        var data = Options.Data;
        Save("first");
        // Without a shared folder the second window keeps an index of its own under profile-2.
        // Once Shared is set, the drafts of both windows must appear in one list.
        Options.Data = Path.Combine(data, "profile-2");
        Profile.Prepare(Options.Data);
        Restart();
        Drafts.Init(1);
        Save("second", caption: "Hello");

        Profile.Take(data).Dispose();
        Options.Shared = data;
        Assert.Equal(["first.media", "second.media"], AfterRestart());
        Save("third");
        Options.Data = data;
        Assert.Equal(["first.media", "second.media", "third.media"], AfterRestart());
        Assert.Equal("Hello", Drafts.DraftDict["second.media"].content);
        // The two files are the index and its backup; the list of the second window must not stay
        // behind as a third.
        Assert.Equal(2, Directory.GetFiles(data, Path.GetFileNameWithoutExtension(Drafts.draftDataPath) + "*").Length);
    }

    [Fact]
    public void What_two_windows_of_one_account_save_and_delete_holds_for_both()
    {
        Save("gone");
        // Both managers load "gone" before it is deleted. The later save by the second one must
        // not bring it back from its memory, nor drop "here".
        var other = new DraftDataManager();
        other.Init(1);
        Drafts.DeleteDraftPhoto("gone.media");
        Save("here");
        other.Refresh();
        Assert.True(other.IsDraft("here.media"));
        other.SaveDraftData(Folder.Write("icon", "i"), "", Folder.Write("there", "m"), 0, "", "", false, "");
        Assert.Equal(["here.media", "there"], AfterRestart());
    }

    /// <summary>
    /// The write fails at the media, the icon or the index in turn. When the index fails, the files
    /// copied before it must be removed again.
    /// </summary>
    [Theory]
    [InlineData("draftContent/new.media")]
    [InlineData("draftPhoto/new.icon")]
    [InlineData("index")]
    public void On_a_full_disk_a_save_fails_and_changes_nothing(string file)
    {
        Save("old");
        FillDiskFor(file == "index" ? Drafts.draftDataPath! : Path.Combine(Folders.Data, file));

        Assert.False(Save("new", video: true).success);

        ExpectLogged(SafeFile.Unfinished);
        Assert.False(Drafts.IsDraft("new.media"));
        Assert.Equal(["old.icon", "old.media"], StoredFiles);
        Assert.Equal(["old.media"], AfterRestart());
        // The full disk hits one write only, so this shows that the failed save left nothing that
        // blocks a second try.
        Assert.True(Save("new", video: true).success);
    }

    [Fact]
    public void On_a_full_disk_drafts_can_be_deleted_and_preferences_keep_their_old_values()
    {
        Save("a");
        Prefs.Set("kept", 1);
        FillDiskFor(Drafts.draftDataPath!);
        FillDiskFor(Path.Combine(Folders.Data, "preferences.json"));

        // Deleting must succeed although the shorter index cannot be written, and the draft must
        // still be absent after the restart.
        Assert.True(Drafts.DeleteDraftPhoto("a.media").success);
        Prefs.Set("kept", 2);

        ExpectLogged("The preferences cannot be saved");
        Assert.Empty(AfterRestart());
        Assert.Equal(1, Prefs.Int("kept"));
    }

    [Fact]
    public void A_flipped_bit_in_the_index_loses_no_draft()
    {
        string[] names = ["a.media", "b.media", "c.media"];
        foreach (var name in names) Save(name[..1], video: true);
        var index = File.ReadAllBytes(Drafts.draftDataPath!);
        // Steps of 5 bits reach each bit position of a byte, as 5 and 8 share no factor: the bits
        // 0, 5, 10 and 15 are bit 0 and 5 of byte 0, then 2 and 7 of byte 1.
        for (var bit = 0; bit < 8 * index.Length; bit += 5)
        {
            index[bit / 8] ^= (byte)(1 << (bit % 8));
            File.WriteAllBytes(Drafts.draftDataPath!, index);
            // Flipping the bit back in memory keeps the damage to one bit per round.
            index[bit / 8] ^= (byte)(1 << (bit % 8));
            Drafts.Init(1);
            Assert.Equal(names, Drafts.DraftDict.Keys.Order());
            Assert.All(Drafts.DraftDict.Values, draft => Assert.Equal(("hi", 2), (draft.content, draft.visible)));
        }
    }

    [Fact]
    public void An_entry_that_cannot_be_read_hides_no_other()
    {
        foreach (var name in (string[])["a", "b", "c"]) Save(name);
        // The key is the account number followed by draftIdkey. Scramble undoes itself, so the
        // same call with the same key both opens the index and closes it again.
        var (path, key) = (Drafts.draftDataPath!, 1 + DraftIndex.draftIdkey);
        var text = Encoding.UTF8.GetString(DraftIndex.Scramble(File.ReadAllBytes(path), key));
        text = text.Replace("\"assetName\":\"b.media\"", "\"assetName\":{}");
        File.WriteAllBytes(path, DraftIndex.Scramble(Encoding.UTF8.GetBytes(text), key));
        // With the backup in place, b could be restored from there and the test would show
        // nothing.
        File.Delete(Path.ChangeExtension(path, ".copy"));

        Assert.Equal(["a.media", "c.media"], AfterRestart());
        Save("d");
        Assert.True(File.Exists(path + ".damaged"));
    }

    /// <summary>
    /// The first length cuts the index short; the second, 52428801 bytes, is one byte over 50 MiB.
    /// </summary>
    [Theory]
    [InlineData(20)]
    [InlineData((50 << 20) + 1)]
    public void An_index_that_cannot_be_read_is_kept_aside(int length)
    {
        Save("old");
        File.Delete(Path.ChangeExtension(Drafts.draftDataPath!, ".copy"));
        using (var index = File.OpenWrite(Drafts.draftDataPath!)) index.SetLength(length);

        Assert.Empty(AfterRestart());
        Save("new");

        // The equal length shows that the bad index was set aside whole. Media that no readable
        // index lists must stay as well, since the index kept aside may still name it.
        Assert.Equal(length, new FileInfo(Drafts.draftDataPath + ".damaged").Length);
        Assert.Contains("old.media", StoredFiles);
        Assert.Equal(["new.media"], AfterRestart());
    }

    [Fact]
    public void Of_a_damaged_draft_all_else_is_left_but_no_entry_leads_out_of_the_folders()
    {
        // Only noIcon gets a thumbnail, because that picture has to stand in once its icon is
        // deleted.
        foreach (var name in "good cut noIcon gone hidden outside".Split(' ')) Save(name, video: name == "noIcon");
        File.WriteAllText(Drafts.DraftDict["cut.media"].AssetPath, "a v");
        File.Delete(Drafts.DraftDict["noIcon.media"].IconPath);
        File.Delete(Drafts.DraftDict["gone.media"].AssetPath);
        Drafts.DraftDict["hidden.media"].visible = 3;
        Drafts.DraftDict["outside.media"].thumbinalName = "../preferences.json";
        // Writes the two edited entries to the index, as changing DraftDict alone does not reach
        // the disk. After loading, visibility 3 and the path out of the folder cost each its
        // entry.
        Drafts.Save();

        Assert.Equal(["good.media", "cut.media", "noIcon.media"], AfterRestart());
        var (cut, noIcon) = (Drafts.DraftDict["cut.media"], Drafts.DraftDict["noIcon.media"]);
        // A shortened work stays listed, marked as not intact and with its real size: "a v" has 3
        // bytes where 7 were saved.
        Assert.Equal((false, 3, "hi"), (cut.IsIntact, cut.assetSize, cut.content));
        Assert.Equal((true, "thumb"), (noIcon.IsIntact, File.ReadAllText(noIcon.IconPath)));
    }

    /// <summary>
    /// Both drafts bring an icon of the same name and content and so share one stored file. Neither
    /// has a thumbnail to fall back on.
    /// </summary>
    [Fact]
    public void Deleting_spares_an_icon_that_another_draft_uses()
    {
        foreach (var name in (string[])["a", "b"])
            Drafts.SaveDraftData(Folder.Write("icon", "i"), "", Folder.Write(name, "m"), 0, "", "", false, "");
        Drafts.DeleteDraftPhoto("a");
        Assert.Equal(["b"], AfterRestart());
    }

    [Fact]
    public void The_lists_of_earlier_versions_go_only_when_their_drafts_are_in_the_new_one()
    {
        Save("w");
        var index = Drafts.draftDataPath!;
        var (ofWindow, unreadable) = ($"{index}.profile-2.copy", $"{index}.profile-3.copy");
        // Copied before "a" is saved, so this list holds w alone and the older .draft file below
        // is the one source for a.
        File.Copy(index, ofWindow);
        File.WriteAllText(unreadable, "?");
        Save("a");
        var legacy = Path.ChangeExtension(index, ".draft");
        var json = $$"""{"a.media":{{JsonText.Write(Drafts.DraftDict["a.media"])}},"odd":5}""";
        File.WriteAllBytes(legacy, DraftIndex.Scramble(Encoding.UTF8.GetBytes(json), Device.Facts.Id));
        File.Delete(index);
        File.Delete(Path.ChangeExtension(index, ".copy"));
        // A folder in the place of the index makes writing it fail. The old lists are then the
        // sole record of the drafts and must survive until a later save succeeds.
        var obstacle = Directory.CreateDirectory(index);

        Assert.Equal(["a.media", "w.media"], AfterRestart());
        Assert.True(File.Exists(legacy) && File.Exists(ofWindow));

        obstacle.Delete();
        Save("b");
        Assert.False(File.Exists(legacy) || File.Exists(ofWindow));
        // A list that could not be read was not taken over, so it must not be deleted.
        Assert.True(File.Exists(unreadable));
        Assert.Equal(["a.media", "w.media", "b.media"], AfterRestart());
    }

    /// <summary>
    /// Scrambled zeros show the table itself, which repeats after 64 bytes. With "abcd", a and c
    /// land on places 0 and 2, while b and d fall on odd places and have no effect.
    /// </summary>
    [Fact]
    public void A_key_replaces_the_even_places_of_the_table_that_it_covers()
    {
        var table = DraftIndex.Scramble(new byte[64], "");
        (table[0], table[2]) = ((byte)'a', (byte)'c');
        Assert.Equal([.. table, .. table], DraftIndex.Scramble(new byte[128], "abcd"));
    }

    /// <summary>The next write of this file lands on the device that is always full.</summary>
    static void FillDiskFor(string path) =>
        File.CreateSymbolicLink($"{path}.{Environment.CurrentManagedThreadId}{SafeFile.Unfinished}", "/dev/full");

    /// <summary>
    /// The media is 7 bytes long, the icon 4 and the thumbnail 5, which the expected sizes rely on.
    /// The flag video adds just the thumbnail; the shoot type is the same either way.
    /// </summary>
    ResultWithData<string> Save(string name, bool video = false, string caption = "hi", string media = "a video") =>
        Drafts.SaveDraftData(
            Folder.Write($"{name}.icon", "icon"), video ? Folder.Write($"{name}.thumb", "thumb") : "",
            Folder.Write($"{name}.media", media),
            2, caption, "‡wow", true, "WORLD_SHOOT_VIDEO");

    /// <summary>
    /// Loads the account's drafts from disk, in the order of the index. Instance is asked for again
    /// after the restart.
    /// </summary>
    IEnumerable<string> AfterRestart(long user = 1)
    {
        Restart();
        Drafts.Init(user);
        return Drafts.DraftDict.Keys;
    }
}
