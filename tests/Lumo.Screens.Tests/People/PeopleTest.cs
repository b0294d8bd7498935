/*
 * Lets tests act for other people: Open starts the program in a given language, while Insert and
 * Tell write straight to the server's database, before or after that.
 */
using Lumo.Server.Notices;

namespace Lumo.Client.Tests;

/// <summary>The program of somebody among the residents, who do what a test tells them.</summary>
public abstract class PeopleTest : FeedTest
{
    protected const long Mika = 1003, Noa = 1009, Leo = 1012, Ida = 1015;

    protected void Open(string language = "en")
    {
        // Has to precede StartApp, so that the first page already appears in this language.
        Settings.Set("language", language);
        StartApp();
        Reach(ScreenName.MainPanel);
    }

    protected long Insert(string statement, params object[] values) =>
        Server.Backend.Db.Write(sql => sql.Insert(statement, values));

    private protected void Tell(NoticeType type, long actor, long post = 0, long comment = 0) =>
        Server.Backend.Db.Write(sql => Server.Backend.Notifier.Tell(sql, Me, type, actor, post, comment));
}
