/*
 * Drives the search screen by scripts and checks what it shows and which recent texts it keeps.
 * Play carries out steps divided by line breaks, Reach and Until hold the test until the app has
 * caught up, and the asserts then look at the panels and the stored texts. Those texts live in
 * LocalDataTools under searchSaveLatestPath and depend on the account in DataManager.userInfo. The
 * last test leaves the screens out and works on that store directly.
 */
using Lumo.App.Data;
using Lumo.App.Search;
using Lumo.App.Topic;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class SearchTests : PeopleTest
{
    /// <summary>
    /// Read from the store again at each use, newest first, so it follows a change of account or of
    /// the stored file.
    /// </summary>
    static string[] Recent =>
        [.. LocalDataTools.Instance.ReadTopics(LocalDataTools.searchSaveLatestPath).Select(item => item.topicMsg)];

    /// <summary>
    /// The panel has to be there when this is called: a missing one ends in an exception, not in
    /// more waiting.
    /// </summary>
    static void AwaitAnswers() => Until(() => !SceneObject.First<SearchOverPanel>()!.IsWaiting);

    [Theory]
    [InlineData("en", "w")]
    [InlineData("zh", "一")]
    public void Looking_for_people_and_topics(string language, string text)
    {
        Open(language);
        Play($"""
            tap tabbedNavigator/square
            tap btn2Search
            wait TopicCell[3]
            wait 1
            picture search-start-{language}
            type {text}
            wait listMask
            picture search-typing-{language}
            tap btnSearch
            wait SearchUserCell
            wait 1
            picture search-people-{language}
            tap SearchUserCell[1]/profileButton
            """);
        Reach(ScreenName.UserCenterPanel);
        Play("tap exitButton");
        Reach(ScreenName.SearchPanel);
        Play($"""
            wait SearchUserCell
            tap tglTopics
            wait searchOverPanel/TopicCell
            picture search-topics-{language}
            tap scvTopics/TopicCell
            """);
        Reach(ScreenName.TopicPostPanel);
        Play("tap exitBtn");
        Reach(ScreenName.SearchPanel);

        // The text can be changed, and found again among the recent ones.
        Play("tap btnContinueInput\ntype q\ntap btnSearch\nwait emptyUsers");
        // Continuing keeps the old text in the field, so typing q turns "w" into "wq" and makes a
        // second entry.
        AwaitAnswers();
        Play($"tap searchOverPanel/btnExit\nwait TopicLocalItem[2]\nwait 0.5\npicture search-recent-{language}");
        Play("tap TopicLocalItem[2]\nwait SearchUserCell");
        // After "w" and then "wq" the order was wq, w. Tapping the second item searched for "w"
        // again and moved it to the front without doubling it.
        Assert.Equal([text, $"{text}q"], Recent);
        AwaitAnswers();
        Play("key back\ntap deleteLocalBtn\ntap PopupDialog2Buttons/button2\nwait gone TopicLocalCell\ntap btnExit");
        Reach(ScreenName.MainPanel);
        Assert.Empty(Recent);
    }

    [Fact]
    public void A_search_that_fails_can_be_tried_again()
    {
        Open();
        Play("tap tabbedNavigator/square\ntap btn2Search\nwait TopicCell\ntap ipfSearch\ntype \"   \"\nkey enter\nwait toast");
        Play("type 🎈\nkey enter\nwait 0.5\nkey ctrl+a\ntype w");
        // Neither the three spaces nor the balloon has left an entry, and the w typed over the
        // selected text is not sent before the next enter.
        Assert.Empty(Recent);

        // Only one request fails, so the one sent by the retry button gets its answer.
        Server.Switches.Add(new("/search/user", Outcome.Fail) { Times = 1 });
        Play("key enter\nwait retryUsers\npicture search-offline\ntap retryUsers/retryButton\nwait SearchUserCell");

        // Who leaves while the answer is on its way does so when it is there.
        using (Server.Switches.Add(new("/search/topic", Outcome.Hold)))
        {
            Play("tap btnContinueInput\nkey enter\nwait searchOverPanel\nkey back\nwait 0.1");
            Assert.True(SceneObject.First<SearchOverPanel>());
        }

        Play("wait gone searchOverPanel\nwait ipfSearch");
    }

    /// <summary>The first is the sign between the recent texts, the second would be a sign of giant size.</summary>
    [Fact]
    public void Any_text_can_be_searched_for_and_stands_among_the_recent_ones_as_it_was_typed()
    {
        Open();
        Play("tap tabbedNavigator/square\ntap btn2Search\nwait TopicCell\ntap ipfSearch\ntype &\nkey enter");
        AwaitAnswers();
        Play("key back\nwait 1.5\nwait TopicCell\npicture search-sign\ntap ipfSearch\ntype <size=300>x\nkey enter");
        AwaitAnswers();
        Assert.Equal("<size=300>x", SceneObject.First<SearchOverPanel>()!.txtSearchTitle.Text);
        Play("wait 0.5\npicture search-tag-title\nkey back\nwait TopicLocalItem\nwait 0.5\npicture search-tag");
        Play("tap TopicLocalItem");
        AwaitAnswers();
        Assert.Equal("<size=300>x", Recent[0]);
    }

    [Fact]
    public void Recent_texts_are_few_and_belong_to_their_account()
    {
        LoadDemo();
        var (data, texts) = (DataManager.Instance, LocalDataTools.Instance);
        data.userInfo = new() { id = 5 };
        // The commas divide the text, the empty piece is dropped and each later piece goes in
        // front: c, b, a. "A" differs from "a" and is added, while "b" is known and only moves,
        // which gives b, A, c, a.
        texts.SaveLocalSearchs("a,b,,c");
        texts.SaveLocalSearchs("A");
        texts.SaveLocalSearchs("b");
        Assert.Equal(["b", "A", "c", "a"], Recent);
        // Thirteen new texts push out the four older ones, so 12 down to 0 remain.
        texts.SaveLocalSearchs(string.Join(',', Enumerable.Range(0, 13)));
        Assert.Equal(Enumerable.Range(0, 13).Select(number => $"{number}").Reverse(), Recent);
        Assert.Empty(texts.ReadTopics(LocalDataTools.topicSaveLatestPath));

        data.userInfo = new() { id = 6 };
        Assert.Empty(Recent);
        data.userInfo = new() { id = 5 };
        var file = Assert.Single(Directory.GetFiles(Path.Combine(Folders.Data, "localSaves")));
        Assert.DoesNotContain("topicMsg", File.ReadAllText(file));
        // Three bytes that cannot be read as a list count as no list, and reading them also
        // deletes the file.
        File.WriteAllBytes(file, [1, 2, 3]);
        Assert.Empty(Recent);
        Assert.False(File.Exists(file));
        data.userInfo = null;
    }
}
