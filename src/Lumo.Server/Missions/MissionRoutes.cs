using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Money;
using Lumo.Server.People;

namespace Lumo.Server.Missions;

/// <summary>The daily missions, which begin anew at midnight, and those for inviting people.</summary>
internal sealed class MissionRoutes : IArea
{
    const int DailyKind = 2, InviteKind = 8;
    const int Open = 0, Claimable = 1, Claimed = 2;
    const string Reason = "mission";

    readonly Backend _backend;
    readonly MissionBook _book;

    public MissionRoutes(Backend backend)
    {
        _backend = backend;
        _book = MissionBook.Read(backend.Catalogue, backend.Wardrobe);
        backend.Deeds.Done += Count;
    }

    public void Map(RouteTable routes)
    {
        routes.Post("/mission/daily/list/v2", call => Describe(call, "mission_daily.jpg", _book.Daily));
        routes.Post("/mission/type/list", call => Describe(call, "mission_invite.jpg", _book.Invite));
        routes.Post("/mission/daily/list/progress", call => _backend.Db.Read(sql => Daily(sql, call.Me)));
        routes.Post("/mission/type/list/progress", call => _backend.Db.Read(sql => Invites(sql, call.Me)));
        routes.Post("/mission/daily/get/v2", Claim);
        routes.Post("/mission/notification", Unclaimed);
    }

    object Describe(Call call, string cover, MissionBook.List list)
    {
        var collector = _backend.Showcase.CollectorOf(call.Asker);
        return new
        {
            cover = _backend.Picture(cover),
            missionList = list.Missions.Select(mission => new
            {
                mission.Id,
                description = mission.Text[call.Language],
                condition = new Steps(0, mission.Times),
                payloadThumbnailIndex = Gifts.All,
                rewardPayload = _backend.Gifts.Payload(RewardOf(mission), collector),
            }),
        };
    }

    /// <summary>Who travels west may live a day twice, but it counts once.</summary>
    List<Progress> Daily(Sql sql, long account)
    {
        var today = sql.Rows("SELECT mission, progress, claimed FROM mission WHERE account = ?1 AND day >= ?2",
            row => (Id: row.GetInt32(0), Steps: row.GetInt32(1), IsClaimed: row.GetBoolean(2)), account, _backend.Today)
            .ToDictionary(row => row.Id);
        return [.. _book.Daily.Missions.Select(mission =>
        {
            var (_, steps, isClaimed) = today.GetValueOrDefault(mission.Id);
            var status = isClaimed ? Claimed : steps >= mission.Times ? Claimable : Open;
            return new Progress(mission.Id, DailyKind, new(Math.Min(steps, mission.Times), mission.Times), status);
        })];
    }

    List<Progress> Invites(Sql sql, long account)
    {
        var invited = Invited(sql, account);
        return [.. _book.Invite.Missions.Select(mission => new Progress(mission.Id, InviteKind,
            new(Math.Min(invited, mission.Times), mission.Times), invited >= mission.Times ? Claimed : Open))];
    }

    object Claim(Call call)
    {
        var id = call.Id("missionId");
        var mission = _book.Daily.Missions.FirstOrDefault(mission => mission.Id == id)
            ?? throw new Refusal("badValue");
        return call.Once(sql =>
        {
            var status = Daily(sql, call.Me).First(progress => progress.Id == id).Status;
            Refusal.Unless(status != Claimed, "missionTaken");
            Refusal.Unless(status == Claimable, "missionOpen");
            sql.Run("UPDATE mission SET claimed = 1 WHERE account = ?1 AND mission = ?2", call.Me, id);
            _backend.Gifts.Hand(sql, call.Me, RewardOf(mission), Reason);
            var collector = _backend.Showcase.CollectorOf(sql, call.Asker);
            return new { payloadList = _backend.Gifts.Payload(RewardOf(mission), collector) };
        });
    }

    object Unclaimed(Call call) => _backend.Db.Read(sql =>
    {
        var presents = _backend.Area<CalendarRoutes>().IsPresentWaiting(sql, call.Me) ? 1 : 0;
        var missions = Daily(sql, call.Me).Count(progress => progress.Status == Claimable);
        return new
        {
            sumCount = presents + missions,
            loginRewardCount = presents,
            dailyMissionCount = missions,
            inviteMissionCount = 0,
        };
    });

    void Count(Sql sql, Deed deed, long account, long subject)
    {
        if (_backend.Residents.Find(account) != null) return;

        PayEarned(sql, account);
        var daily = IsFirstToday(sql, deed, account, subject) ? _book.Daily.Missions : [];
        foreach (var mission in daily.Where(mission => mission.Event == deed))
        {
            sql.Run("""
                INSERT INTO mission (account, mission, day, progress, claimed) VALUES (?1, ?2, ?3, 1, 0)
                ON CONFLICT (account, mission) DO UPDATE SET day = max(day, ?3),
                    progress = iif(day >= ?3, progress + 1, 1), claimed = iif(day >= ?3, claimed, 0)
                """, account, mission.Id, _backend.Today);
        }

        // The client has no button to claim these, so they are paid at once.
        foreach (var mission in _book.Invite.Missions.Where(mission => mission.Event == deed))
        {
            if (Invited(sql, account) == mission.Times) _backend.Gifts.Hand(sql, account, RewardOf(mission), Reason);
        }
    }

    /// <summary>What was earned on an earlier day and not taken is paid now, or it would be gone without a word.</summary>
    void PayEarned(Sql sql, long account)
    {
        var last = sql.Rows("SELECT mission, progress FROM mission WHERE account = ?1 AND day < ?2 AND claimed = 0",
            row => (Id: row.GetInt32(0), Steps: row.GetInt32(1)), account, _backend.Today);
        foreach (var mission in _book.Daily.Missions.Where(one => last.Exists(row => row.Id == one.Id && row.Steps >= one.Times)))
        {
            sql.Run("UPDATE mission SET claimed = 1 WHERE account = ?1 AND mission = ?2", account, mission.Id);
            _backend.Gifts.Hand(sql, account, RewardOf(mission), Reason);
        }
    }

    /// <summary>A heart that is taken back and given again is still the same one.</summary>
    bool IsFirstToday(Sql sql, Deed deed, long account, long subject) => sql.Run("""
        INSERT INTO deed (account, kind, subject, day) VALUES (?1, ?2, ?3, ?4)
        ON CONFLICT (account, kind, subject) DO UPDATE SET day = ?4 WHERE day < ?4
        """, account, (int)deed, subject, _backend.Today) > 0;

    static int Invited(Sql sql, long account) =>
        (int)sql.Number("SELECT count(*) FROM account WHERE invited_by = ?1", account);

    static Gift RewardOf(MissionBook.Mission mission) => new([], mission.Coin, mission.Diamond);

    sealed record Steps(int SetSize, int FinalSetSize);

    /// <param name="MisisonType">Spelled as the client reads it.</param>
    sealed record Progress(int Id, int MisisonType, Steps Operation, int Status)
    {
        public int MissionId => Id;
    }
}
