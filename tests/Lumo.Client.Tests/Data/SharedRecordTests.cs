/*
 * Checks the records of users, posts, comments and outfits, of which one object per id is shared
 * by the views that show it. An update goes through a manager, which finds or creates the record,
 * or straight to the record; fields that are not set leave the old values alone. Views subscribe
 * to a record and are told of changes. CheckEveryField tests the common merging by reflection, and
 * the other tests cover the rules that differ by type.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;

namespace Lumo.Client.Tests;

public class SharedRecordTests : ClientTest
{
    static UserDataManager Users => UserDataManager.Instance;

    static PostDataManager Posts => PostDataManager.Instance;

    static CommentDataManager Comments => CommentDataManager.Instance;

    [Fact]
    public void Each_field_is_merged_alone_and_announced_once()
    {
        // The names listed here are left out because they do not merge like the rest; the tests
        // below show it for the three of the user and for streamId.
        CheckEveryField<UserDataSingleInstanced, UserDataForUpdate>(new(1), "canInvite", "inBlockList", "friendStatus");
        CheckEveryField<PostDataSingleInstanced, PostDataForUpdate>(new(1, new(1)));
        CheckEveryField<CommentDataSingleInstanced, CommentDataForUpdate>(
            new(1, 2, new(1)), "streamId", "userId", "avatar", "name", "gender");
    }

    [Fact]
    public void A_saved_outfit_keeps_its_id_and_tells_its_views_of_every_update()
    {
        var outfits = CustomizeSuitDataManager.Instance;
        // The second call runs only if the first gives null, so one assertion covers both an
        // update without an id and none at all.
        Assert.Null(outfits.UpdateData(new() { name = "Picnic" }) ?? outfits.UpdateData(null));
        var outfit = outfits.UpdateData(
            CustomizeSuitDataForUpdate.From(new() { id = 7, name = "Picnic", bodyType = 1, suitConfig = "{}" }))!;
        List<string?> told = [];
        outfit.SubscribeChangeEvent(record =>
        {
            told.Add(record.Name);
            // An update made while views are being told is dropped; otherwise the name would
            // change and the telling would go round again.
            outfits.UpdateData(new() { id = 7, name = "Too late" });
        });

        // Unlike the other records, an outfit tells its views even when nothing changed, which
        // gives the first "Picnic".
        outfits.UpdateData(new() { id = 7 });
        outfits.UpdateData(new() { id = 7, name = "Rain", thumbnail = "https://img.lumo.test/user/suit/7.png" });
        // A record ignores a foreign id: it stays 7, nothing is filed under 8, and its views are
        // told all the same.
        outfit.UpdateData(new() { id = 8 });

        Assert.Equal(["Picnic", "Rain", "Rain"], told);
        Assert.Equal((7, "Rain", 1, "{}"), (outfit.ID, outfit.Name, outfit.BodyType, outfit.SuitConfig));
        Assert.Same(outfit, outfits.GetData(7));
        Assert.False(outfits.IsExists(8) || outfits.IsExists(-1));
    }

    [Fact]
    public void Users_have_rules_of_their_own()
    {
        var user = Users.UpdateData(new() { id = 1, name = "Ada", intro = "Hello", inBlockList = true })!;
        var told = 0;
        user.SubscribeChangeEvent(_ => told++);

        // An empty name is ignored and an absent intro keeps its value, but an absent inBlockList
        // counts as false. An empty intro, as in the next update, does replace the old one.
        Users.UpdateData(JsonText.Read<UserDataForUpdate>("""{"id":1,"name":""}"""));
        Assert.Equal(("Ada", "Hello", false, 1), (user.name, user.intro, user.inBlockList, told));
        user.UpdateData(new() { id = 2, intro = "" });
        Assert.Equal((1, "", 2), (user.id, user.intro, told));

        // Setting canInvite is announced each time, even with the same value, so the count goes
        // from 2 to 4.
        user.UpdateData(new() { canInvite = 1 });
        user.UpdateData(new() { canInvite = 1 });
        Assert.Equal((true, 4), (user.canInvite, told));

        // A level of 2 without a status makes the user a friend, while a status sent along with a
        // level is taken as given. Both updates are announced.
        user.UpdateData(new() { friendshipLevel = 2 });
        Assert.Equal(FriendStatus.Enable, user.friendStatus);
        user.UpdateData(new() { friendshipLevel = 3, friendStatus = FriendStatus.Disabled });
        Assert.Equal((FriendStatus.Disabled, 6), (user.friendStatus, told));
        // A status that comes alone is stored without telling the views, so the count stays at 6.
        user.UpdateData(new() { friendStatus = FriendStatus.Enable });
        Assert.Equal((FriendStatus.Enable, 6), (user.friendStatus, told));
    }

    [Fact]
    public void Views_are_told_in_order_and_cannot_disturb_each_other_for_long()
    {
        var post = Posts.UpdateData(new() { id = 1 }, new() { id = 9 })!;
        var heard = "";
        post.SubscribeChangeEvent(Cell);
        post.SubscribeChangeEvent(Panel);
        // Subscribing again does not add a second call but moves the view to the end, so Panel is
        // told before Cell.
        post.SubscribeChangeEvent(Cell);

        Posts.UpdateData(new() { id = 1, isStar = 1, starCount = 5 });
        Assert.Equal(("panel5 cell5 ", 5), (heard, post.starCount));

        // Panel throws on 13, which ends this round before Cell is told. The error is logged, and
        // the next update must work again.
        Posts.UpdateData(new() { id = 1, starCount = 13 });
        ExpectLogged("Unlucky");
        post.UnsubscribeChangeEvent(Panel);
        Posts.UpdateData(new() { id = 1, starCount = 6 });
        Assert.Equal("panel5 cell5 cell6 ", heard);

        void Cell(PostDataSingleInstanced changed) => heard += $"cell{changed.starCount} ";

        void Panel(PostDataSingleInstanced changed)
        {
            if (changed.starCount == 13) throw new InvalidOperationException("Unlucky");
            heard += $"panel{changed.starCount} ";
            // This nested update must be dropped, or starCount would read 99.
            changed.UpdateData(new() { starCount = 99 });
        }
    }

    [Fact]
    public void Records_are_made_only_with_an_id_and_an_author_whom_they_share()
    {
        object?[] refused =
        [
            Users.UpdateData(new()), Users.UpdateData(null),
            Posts.UpdateData(new() { id = 1 }), Posts.UpdateData(new() { id = 1 }, null),
            Posts.UpdateData(new(), new() { id = 9 }),
            Comments.UpdateData(new() { id = 1 }), Comments.UpdateData(new() { id = 1 }, new()),
            Comments.UpdateData(null, new() { id = 9 }),
        ];
        Assert.All(refused, Assert.Null);
        // A refused post or comment must not leave its author behind as a new user either.
        Assert.False(Posts.IsExists(1) || Comments.IsExists(1) || Users.IsExists(9));

        var post = Posts.UpdateData(new() { id = 1, word = "Hi" }, new() { id = 9, name = "Ada" })!;
        var comment = Comments.UpdateData(new() { id = 1, streamId = 1 }, new() { id = 9 })!;
        Assert.Same(post.user, comment.user);

        // Without an author the update is refused as a whole, even for a known post, so the word
        // stays "Hi".
        Assert.Null(Posts.UpdateData(new() { id = 1, word = "Lost" }, null));
        Assert.Same(post, Posts.UpdateData(new() { id = 1 }, new() { id = 9, name = "Ada L." }));
        // Updating a known comment takes its content but neither another streamId nor news about
        // the author. A known post, in contrast, passes its author's new name on.
        Assert.Same(comment,
            Comments.UpdateData(new() { id = 1, streamId = 2, content = "Nice" }, new() { id = 9, name = "Old" }));
        Assert.Equal(("Hi", "Ada L.", "Nice", 1), (post.word, comment.user.name, comment.content, comment.streamId));
    }

    /// <summary>
    /// Gives each field a value, the same again, nothing, and 0 or another text, while watching all the others.
    /// </summary>
    static void CheckEveryField<TRecord, TUpdate>(TRecord record, params string[] except)
        where TRecord : SingleInstancedData<TRecord, TUpdate>
        where TUpdate : class, new()
    {
        var told = 0;
        record.SubscribeChangeEvent(_ => told++);
        // New fields of the update type are tested without a change here, provided the record has
        // a property of the same name.
        var fields =
            typeof(TUpdate).GetFields().Where(field => field.Name != "id" && !except.Contains(field.Name)).ToList();
        foreach (var field in fields)
        {
            // Each value differs from the one before, so one announcement is due each time. The 0
            // shows that zero counts as a value and not as absent. For text fields the numbers
            // become "7", "0" and "3".
            foreach (var value in new[] { 7, 0, 3 }.Select(number => Convert.ChangeType(number, field.FieldType)))
            {
                var update = new TUpdate();
                field.SetValue(update, value);
                // Taken before the update and changed in one place, so a value that leaks into
                // another field fails the comparison.
                var expected = Snapshot();
                (expected[field.Name], told) = (value, 0);

                record.UpdateData(update);
                record.UpdateData(update);
                record.UpdateData(new TUpdate());

                Assert.Equal(expected, Snapshot());
                // The name is there to show in a failure which field was wrong.
                Assert.Equal((field.Name, 1), (field.Name, told));
            }
        }

        Dictionary<string, object?> Snapshot() =>
            fields.ToDictionary(field => field.Name,
                field => typeof(TRecord).GetProperty(field.Name)!.GetValue(record));
    }
}
