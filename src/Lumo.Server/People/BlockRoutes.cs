using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Blocking ends everything between two people; unblocking restores nothing.</summary>
internal sealed class BlockRoutes(Backend backend) : IArea
{
    /// <summary>The first account has blocked the second, who was its friend. Raised after the commit.</summary>
    public event Action<long, long>? FriendshipEnded;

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
            sql.Run("DELETE FROM follow WHERE account IN (?1, ?2) AND target IN (?1, ?2)", call.Me, target);
            sql.Run("""
                UPDATE friend_request SET status = 3, settled = ?3
                WHERE account IN (?1, ?2) AND target IN (?1, ?2) AND status = 1
                """, call.Me, target, backend.Now);
            return sql.Run("DELETE FROM friendship WHERE low = min(?1, ?2) AND high = max(?1, ?2)",
                call.Me, target) > 0;
        });

        if (wereFriends) FriendshipEnded?.Invoke(call.Me, target);
    }

    void Unblock(Call call) => backend.Db.Write(sql =>
        sql.Run("DELETE FROM block WHERE account = ?1 AND target = ?2", call.Me, call.Id("blockUserId")));

    object List(Call call) => backend.Db.Read(sql => sql
        .Rows("SELECT target FROM block WHERE account = ?1 AND id < ?2 ORDER BY id DESC LIMIT ?3",
            row => row.GetInt64(0), call.Me, call.Before(), call.PageSize())
        .ConvertAll(id => backend.Profiles.Read(sql, id, call.Asker).AsRow()));
}
