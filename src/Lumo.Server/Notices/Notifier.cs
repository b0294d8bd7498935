using Lumo.Server.Data;
using Lumo.Server.People;

namespace Lumo.Server.Notices;

/// <summary>Tells people what others did with them and their works, in the transaction in which it was done.</summary>
internal sealed class Notifier(Backend backend)
{
    /// <summary>
    /// Nobody hears of own actions, of people whom they have blocked, or of the same thing twice a day, however often it
    /// was taken back meanwhile. Who likes and follows without end is not heard of any more.
    /// </summary>
    public void Tell(Sql sql, long account, NoticeType type, long actor, long post = 0, long comment = 0)
    {
        if (!backend.Pace.Allows(Doing.AppearInNotice, actor)) return;

        sql.Run("""
            DELETE FROM notice WHERE account = ?1 AND type = ?2 AND actor = ?3 AND post = ?4 AND comment = ?5
                AND taken_back = 1 AND created < ?6
            """, account, (int)type, actor, post, comment, backend.Now - Backend.Days(1));
        sql.Run("""
            INSERT INTO notice (account, type, actor, post, comment, created)
            SELECT ?1, ?2, ?3, ?4, ?5, ?6 WHERE ?1 <> ?3 AND NOT EXISTS (
                SELECT 1 FROM block WHERE account = ?1 AND target = ?3 OR account = ?3 AND target = ?1)
            ON CONFLICT DO UPDATE SET taken_back = 0
            """, account, (int)type, actor, post, comment, backend.Now);
    }

    public static void TakeBack(Sql sql, NoticeType type, long actor, long account, long post = 0, long comment = 0) =>
        sql.Run("""
            UPDATE notice SET taken_back = 1 WHERE type = ?1 AND actor = ?2 AND account = ?3 AND post = ?4 AND comment = ?5
            """, (int)type, actor, account, post, comment);
}
