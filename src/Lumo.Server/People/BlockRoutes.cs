/*
 * Keeps the list of people an account has blocked and cuts their ties when a block is set. Block
 * changes the follows, notices, requests and friendship in one write, and only afterwards tells
 * Teams and Friendships. The row in the block table is also what Asker.Strangers and Notifier read
 * to keep the two apart.
 */
using Lumo.Server.Http;
using Lumo.Server.Notices;

namespace Lumo.Server.People;

/// <summary>Blocking ends everything between two people; unblocking restores nothing.</summary>
internal sealed class BlockRoutes(Backend backend) : IArea
{
    public void Map(RouteTable routes)
    {
        routes.Command("/user/block", Block);
        routes.Command("/user/block/cancel", Unblock);
        routes.Post("/user/block/list", List);
    }

    void Block(Call call)
    {
        var target = call.Id("blockUserId");
        Refusal.Unless(target != call.Me);
        var wereFriends = backend.Db.Write(sql =>
        {
            Refusal.Unless(!backend.Profiles.Read(sql, target, call.Asker).IsErased, "accountGone");
            sql.Run("INSERT OR IGNORE INTO block (account, target, at) VALUES (?1, ?2, ?3)",
                call.Me, target, backend.Now);
            // Both lists hold both people, which covers the two directions. A row from somebody to
            // themselves would match too, but the target is never the caller here.
            sql.Run("DELETE FROM follow WHERE account IN (?1, ?2) AND target IN (?1, ?2)", call.Me, target);
            // The notices are marked and not deleted, so that a new follow within a day of the
            // first brings the old one back.
            Notifier.TakeBack(sql, NoticeType.Follow, call.Me, target);
            Notifier.TakeBack(sql, NoticeType.Follow, target, call.Me);
            // Only open requests are closed; answered ones keep their status.
            sql.Run("""
                UPDATE friend_request SET status = ?3, settled = ?4
                WHERE account IN (?1, ?2) AND target IN (?1, ?2) AND status = ?5
                """, call.Me, target, (int)RequestStatus.Closed, backend.Now, (int)RequestStatus.Open);
            return Friendships.End(sql, call.Me, target);
        });

        backend.Teams.Part(call.Me, target, isBlocked: true);
        if (wereFriends) backend.Friendships.TellEnded(call.Me, target);
        backend.Friendships.TellBlocked(call.Me, target);
    }

    void Unblock(Call call) => backend.Db.Write(sql =>
        sql.Run("DELETE FROM block WHERE account = ?1 AND target = ?2", call.Me, call.Id("blockUserId")));

    object List(Call call) => backend.Db.Read(sql => sql
        .Rows("SELECT target FROM block WHERE account = ?1 AND id < ?2 ORDER BY id DESC LIMIT ?3",
            row => row.GetInt64(0), call.Me, call.Before(), call.PageSize())
        .ConvertAll(id => backend.Profiles.Read(sql, id, call.Asker).AsRow()));
}
