/*
 * Searches for people and topics in both languages, then repeats the search from the saved entry
 * and leaves it. The script works on the panels, while Recent reads the topics saved on the
 * device, to show that the search was remembered.
 */
using Lumo.App.Topic;

namespace Lumo.Client.Tests;

public class SearchTests : PeopleTest
{
    /// <summary>
    /// Read from storage at each use, so it shows what has been saved and not what the panel
    /// displays.
    /// </summary>
    static string Recent => string.Join(' ', LocalDataTools.Instance
        .ReadTopics(LocalDataTools.searchSaveLatestPath).Select(item => item.topicMsg));

    [Theory]
    [InlineData("en", "w")]
    [InlineData("zh", "一")]
    public void Looking_for_people_and_topics(string language, string text)
    {
        Open(language);
        // The results open on people, and topics appear only after their tab is tapped. Leaving
        // the results brings back the start page, where the saved search is now a TopicLocalItem.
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
            tap tglTopics
            wait searchOverPanel/TopicCell
            picture search-topics-{language}
            tap searchOverPanel/btnExit
            wait TopicLocalItem
            wait 1
            picture search-again-{language}
            """);
        // The whole text must match, so there is exactly one entry and no half-typed one.
        Assert.Equal(text, Recent);

        // Another search begins with the people again, and can be left.
        Play("""
            tap TopicLocalItem
            wait SearchUserCell
            tap tglTopics
            wait searchOverPanel/TopicCell
            tap btnContinueInput
            key enter
            wait SearchUserCell
            key back
            wait gone searchOverPanel
            """);
        // With the search closed, the first topic on the page beneath leads to its posts.
        Play($"tap TopicCell[1]\nwait TopicPostPanel\nwait PostCellView\nwait 1\npicture topic-posts-{language}");
    }
}
