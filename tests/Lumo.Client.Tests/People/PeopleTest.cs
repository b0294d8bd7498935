/*
 * Signs in a user and gives tests short ways to write rows, posts and notices straight into the
 * server's database. Tests normally prepare their data first and call Open afterwards, which
 * starts the program and returns at the main panel. Publish borrows the stream of an existing
 * picture post, so the start data must hold at least one.
 */
using Lumo.Server.Notices;

namespace Lumo.Client.Tests;

/// <summary>The program of somebody among the residents, who do what a test tells them.</summary>
public abstract class PeopleTest : AppTest
{
    protected const long Mika = 1003, Noa = 1009, Leo = 1012, Ida = 1015;

    protected PeopleTest() => Me = HaveSignedIn();

    protected long Me { get; }

    /// <summary>
    /// The language has to be set before the program starts, as it is a setting read from there on.
    /// </summary>
    protected void Open(string language = "en")
    {
        Settings.Set("language", language);
        StartApp();
        Reach("MainPanel");
        Play("patience 30");
    }

    /// <summary>
    /// Returns the id of the new row, which tests pass on as a post or a parent comment.
    /// </summary>
    protected long Insert(string statement, params object[] values) =>
        Server.Backend.Db.Write(sql => sql.Insert(statement, values));

    /// <summary>Publishes a picture of the start data.</summary>
    protected long Publish(long author, string word = "") => Insert("""
        INSERT INTO post (account, word, type, stream, visible, status, created, updated)
        SELECT ?1, ?2, 1, stream, 0, 1, ?3, ?3 FROM post WHERE type = 1 LIMIT 1
        """, author, word, Server.Backend.Now);

    /// <summary>
    /// The receiver is always Me; a post or comment of 0 means that the notice refers to none.
    /// </summary>
    private protected void Tell(NoticeType type, long actor, long post = 0, long comment = 0) =>
        Server.Backend.Db.Write(sql => Server.Backend.Notifier.Tell(sql, Me, type, actor, post, comment));
}
