using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.Client.Tests;

/// <summary>The program with its feed open, and the backend's own posts and residents in it.</summary>
public abstract class FeedTest : AppTest
{
    protected FeedTest() => HaveSignedIn();

    protected static MainPanelFeedPanel Feed => ((MainPanel)Panels.Panels[0]).feedPanel;

    protected void OpenFeed(string language = "en")
    {
        Settings.Set("language", language);
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap tabbedNavigator/square\nwait PostCellView");
    }

    /// <summary>Has somebody publish a picture.</summary>
    protected long Publish(long author, string word = "", int visible = 0) =>
        Server.Backend.Db.Write(sql => sql.Insert("""
            INSERT INTO post (account, word, type, stream, visible, status, created, updated)
            VALUES (?1, ?2, 1, (SELECT stream FROM post WHERE id = 1), ?3, 1, 0, 0)
            """, author, word, visible));

    protected void Forget(string table) => Server.Backend.Db.Write(sql => sql.Run($"DELETE FROM {table}"));

    /// <summary>The ids of the posts in a list, from the top down.</summary>
    protected static List<long> PostsIn(UIScrollView list) =>
        [.. list.dataList.Select(entry => entry.data).OfType<PostFeedData>().Select(row => row.post.id)];
}
