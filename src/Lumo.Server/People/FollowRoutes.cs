/*
 * Lets accounts follow and unfollow each other and lists who follows whom. The routes call the
 * public Follow and Relation, which take an open Sql so that other code can use them within its
 * own transaction. The three lists differ only in the query they give to People, which adds the
 * paging and leaves out strangers. Follow and unfollow keep the notices in step with the table.
 */
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Notices;

namespace Lumo.Server.People;

/// <summary>Following, and the lists of who follows whom.</summary>
internal sealed class FollowRoutes(Backend backend) : IArea
{
    const int MostAsked = 1000;

    // The person whose page is open is ?2.
    const string Followed = "SELECT id, target AS other FROM follow f WHERE account = ?2";
    /// <summary>
    /// People appends its conditions with AND, so a query here must end inside its WHERE clause and
    /// name its columns id and other.
    /// </summary>
    const string Followers = "SELECT id, account AS other FROM follow f WHERE target = ?2";
    /// <summary>
    /// Starts from those whom ?2 follows and keeps the ones who follow back; f.target is the row of
    /// the outer query.
    /// </summary>
    const string Mutual = Followed + " AND EXISTS (SELECT 1 FROM follow WHERE account = f.target AND target = ?2)";

    public void Map(RouteTable routes)
    {
        routes.Post("/user/follow/do", Follow);
        routes.Post("/user/follow/cancel", Unfollow);
        routes.Post("/user/follow/status", Relations);
        routes.Get("/user/followings", call => People(call, Followed));
        routes.Get("/user/followers", call => People(call, Followers));
        routes.Post("/user/follow/each-other", call => People(call, Mutual));
    }

    /// <summary>0 not, 1 the first follows the second, 2 both follow.</summary>
    public static int Relation(Sql sql, long account, long target) => (int)sql.Number("""
        SELECT 1 + EXISTS (SELECT 1 FROM follow WHERE account = ?2 AND target = ?1)
        FROM follow WHERE account = ?1 AND target = ?2
        """, account, target);

    /// <summary>Whoever it is tells the followed person about it; following twice is harmless.</summary>
    public void Follow(Sql sql, long account, long target)
    {
        // An existing pair is ignored and counts 0 rows, so a repeated follow raises no second
        // notice or deed.
        var isNew = sql.Run("INSERT OR IGNORE INTO follow (account, target, at) VALUES (?1, ?2, ?3)",
            account, target, backend.Now) > 0;
        if (!isNew) return;

        backend.Notifier.Tell(sql, target, NoticeType.Follow, account);
        backend.Deeds.Note(sql, Deed.Follow, account, target);
    }

    object Follow(Call call) => backend.Db.Write(sql =>
    {
        var target = call.Id("userId");
        Refusal.Unless(target != call.Me, "followSelf");
        // Checked before the public Follow is called, because that one looks at neither blocks nor
        // self-following.
        Refusal.Unless(backend.Profiles.ReadActive(sql, target, call.Asker).UserBlockStatus == 0, "blockedPair");
        Follow(sql, call.Me, target);
        return Relation(sql, call.Me, target);
    });

    /// <summary>
    /// Works for people who are blocked or asleep too, as no profile is read. Without a follow
    /// nothing changes, and the answer is still 0, the relation "not following".
    /// </summary>
    object Unfollow(Call call) => backend.Db.Write(sql =>
    {
        var target = call.Id("userId");
        sql.Run("DELETE FROM follow WHERE account = ?1 AND target = ?2", call.Me, target);
        Notifier.TakeBack(sql, NoticeType.Follow, call.Me, target);
        return 0;
    });

    /// <summary>
    /// One entry for each id, in the order asked, with the caller as the first side: 1 means that
    /// only the caller follows, and somebody who follows the caller alone gives 0.
    /// </summary>
    object Relations(Call call) => backend.Db.Read(sql => call.Ids("userIdList", MostAsked)
        .ConvertAll(id => new { userId = id, status = Relation(sql, call.Me, id) }));

    /// <summary>Newest first. The number of the relation is the cursor.</summary>
    object People(Call call, string relations) => backend.Db.Read(sql => sql
        .Rows($"""
            {relations} AND id < ?3 AND other NOT IN {Asker.Strangers} AND ?2 NOT IN {Asker.Strangers}
            ORDER BY id DESC LIMIT ?4
            """, row => (Id: row.GetInt64(0), Other: row.GetInt64(1)),
            call.Me, call.Id("userId"), call.Before(), backend.Options.PageSize)
        .ConvertAll(relation => backend.Profiles.Read(sql, relation.Other, call.Asker).AsRow(relation.Id)));
}
