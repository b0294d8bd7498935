using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;

namespace Lumo.Server.Residents;

/// <summary>Gives every resident an account, and every newcomer some residents who know them already.</summary>
internal sealed class Settlement(Backend backend) : IArea
{
    const string RulesFile = "rules.json";

    readonly Rules _rules = backend.Catalogue.Json<Rules>(RulesFile);
    readonly FirstDay _firstDay = new(backend);

    public void Map(RouteTable routes)
    {
        var (friends, followers, request) = _rules.Newcomer;
        backend.Residents.Require([.. friends.Select(friend => friend.Id), .. followers, request], RulesFile);
        backend.Db.Write(Seed);
        backend.Accounts.Named += Welcome;
    }

    // Only what is missing or has changed in the catalogue is written: what people did with the residents stays.
    void Seed(Sql sql)
    {
        var arrived = backend.Residents.All.Where(resident => MoveIn(sql, resident)).ToList();
        foreach (var resident in arrived)
        {
            Array.ForEach(resident.Follows, target => Follow(sql, resident.Id, target));
        }

        foreach (var resident in backend.Residents.All)
        {
            var avatar = backend.Residents.AvatarOf(resident);
            sql.Run("UPDATE body SET body_type = ?2, config = ?3, updated = ?4 WHERE account = ?1 AND config IS NOT ?3",
                resident.Id, (int)avatar.BodyType, avatar.Text, backend.Now);
        }

        _firstDay.Publish(sql);
    }

    /// <summary>
    /// False when the account exists. It has no name key: the names of residents are kept free by the catalogue.
    /// </summary>
    bool MoveIn(Sql sql, Resident resident)
    {
        if (sql.Any("SELECT 1 FROM account WHERE id = ?1", resident.Id)) return false;

        sql.Run("""
            INSERT INTO account
                (id, uid, role, name, gender, birthday, avatar, cover, body_slots, outfit_slots, created, updated)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, 1, 0, ?9, ?9)
            """, resident.Id, resident.Uid, (int)Role.Resident, resident.Name.En, resident.Gender, resident.Birthday,
            Portrait("head"), Portrait("half"), backend.Now);
        var body = sql.Insert(
            "INSERT INTO body (account, body_type, style, thumbnail, created, updated) VALUES (?1, 0, 0, ?2, ?3, ?3)",
            resident.Id, Portrait("whole"), backend.Now);
        sql.Run("UPDATE account SET current_body = ?2 WHERE id = ?1", resident.Id, body);
        return true;

        string Portrait(string cut) => backend.Picture($"{resident.Look.Outfit}_{cut}.jpg");
    }

    void Welcome(Sql sql, long account)
    {
        if (backend.Options.Residents == ResidentMode.Off) return;

        var (friends, followers, request) = _rules.Newcomer;
        foreach (var (id, level) in friends)
        {
            sql.Run("INSERT OR IGNORE INTO friendship (low, high, level, score, at) VALUES (?1, ?2, ?3, ?4, ?5)",
                id, account, level, backend.Rules.Friendship.Points[level - 1], backend.Now);
        }

        Array.ForEach(followers, follower => backend.Area<FollowRoutes>().Follow(sql, follower, account));
        sql.Run("""
            INSERT INTO friend_request (account, target, at) SELECT ?1, ?2, ?3
            WHERE NOT EXISTS (SELECT 1 FROM friend_request WHERE account = ?1 AND target = ?2)
            """, request, account, backend.Now);
    }

    void Follow(Sql sql, long account, long target) =>
        sql.Run("INSERT OR IGNORE INTO follow (account, target, at) VALUES (?1, ?2, ?3)", account, target, backend.Now);

    sealed record Rules(Newcomer Newcomer);

    sealed record Newcomer(Friend[] Friends, long[] Followers, long Request);

    sealed record Friend(long Id, int Level);
}
