/*
 * Carries a friend request from asking to its answer, and lists, removes and grades friendships. A
 * request is a row in friend_request whose status moves from open to closed, rejected or accepted,
 * while Friendships holds the friendship itself. The checks and changes of a step share one write,
 * and both sides are told only after it has ended. When the client's picture is out of date, the
 * answer is a refusal from Changed that carries the true relation.
 */
using System.Text.Json;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Notices;

namespace Lumo.Server.People;

/// <summary>Friends, and how one becomes one: by a request that the other accepts.</summary>
internal sealed class FriendRoutes(Backend backend) : IArea
{
    const int MostAsked = 1000;

    public void Map(RouteTable routes)
    {
        routes.Post("/friend/apply", call => Apply(call, call.Id("targetUserId")));
        routes.Post("/friend/apply/cancel", Withdraw);
        routes.Post("/friend/applies", Requests);
        routes.Post("/friend/apply/accept", Accept);
        routes.Post("/friend/apply/reject", Reject);
        routes.Command("/friend/add", Add);
        routes.Command("/friend/remove", Remove);
        routes.Post("/friend/list", List);
        routes.Post("/friend/query-friendship", Levels);
    }

    /// <summary>
    /// Ends in one of four ways. Friends already: refused with their level. The other has an open
    /// request to the caller: the friendship begins at once. The caller's own request is still
    /// open: nothing changes, and the answer is the same as for a new one. Otherwise a new request
    /// is made.
    /// </summary>
    string Apply(Call call, long target)
    {
        Refusal.Unless(target != call.Me);
        var wasAsked = backend.Db.Write(sql =>
        {
            var other = backend.Profiles.ReadActive(sql, target, call.Asker);
            Refusal.Unless(other.UserBlockStatus == 0, "blockedPair");
            if (other.IsFriend) throw Changed(other.FriendshipLevel);
            var hasAsked = Friendships.OpenRequest(sql, target, call.Me) > 0;
            if (hasAsked) return backend.Friendships.Begin(sql, call.Me, target);
            if (other.IsAsked) return false;

            // Comes after the cases that ask nothing new, so that repeating an open request or
            // answering the other's does not count against the caller's pace.
            backend.Pace.Require(Doing.AskForFriendship, call.Me);
            Ask(sql, call.Me, target);
            backend.Deeds.Note(sql, Deed.AskForFriendship, call.Me, target);
            return false;
        });
        if (!wasAsked) return call.Say("requestSent");

        // The client believed that it was the first to ask.
        backend.Friendships.TellBegan(call.Me, target);
        // Thrown after the write has returned, so the new friendship stays; inside the write, the
        // refusal would cut the transaction short.
        throw Changed(level: 1, "friendsNow");
    }

    /// <summary>
    /// The other sees one row for each person, and is told of it once a day, however often they ask, take it back or are
    /// refused.
    /// </summary>
    void Ask(Sql sql, long account, long target)
    {
        // Reopens the row while it is less than a day old, counted from the time in it, which does
        // not move. Asked at 9:00, refused at 10:00 and asked again at 15:00, it is the same row
        // with the same id; asked again 25 hours after the first time, it is replaced. An accepted
        // row is not reopened, as the friendship may have ended since.
        var isAgain = sql.Run("""
            UPDATE friend_request SET status = ?4, settled = NULL
            WHERE account = ?1 AND target = ?2 AND status IN (?5, ?6) AND at > ?3
            """, account, target, backend.Now - Backend.Days(1), (int)RequestStatus.Open, (int)RequestStatus.Closed,
            (int)RequestStatus.Rejected) > 0;
        if (isAgain) return;

        // Keeps to one row for each pair and direction, whatever state the old one was in.
        sql.Run("DELETE FROM friend_request WHERE account = ?1 AND target = ?2", account, target);
        sql.Run("INSERT INTO friend_request (account, target, at) VALUES (?1, ?2, ?3)", account, target, backend.Now);
    }

    string Withdraw(Call call)
    {
        var target = call.Id("targetUserId");
        backend.Db.Write(sql =>
        {
            var request = Friendships.OpenRequest(sql, call.Me, target);
            if (request > 0)
            {
                backend.Friendships.Settle(sql, request, RequestStatus.Closed);
                return;
            }

            // Who got no answer asks again.
            var level = Friendships.Level(sql, call.Me, target);
            // A request that is already closed, with no friendship, is what the caller wanted, so
            // a repeated withdrawal succeeds. If the other has accepted meanwhile, the level is
            // above 0 and the refusal says so; after a rejection it says 0.
            var isWithdrawn = level == 0 && sql.Any(
                "SELECT 1 FROM friend_request WHERE account = ?1 AND target = ?2 AND status = ?3",
                call.Me, target, (int)RequestStatus.Closed);
            if (!isWithdrawn) throw Changed(level);
        });
        return call.Say("requestBack");
    }

    /// <summary>What the client did not know comes along, so that it can show the truth.</summary>
    static Refusal Changed(int level, string name = "relationChanged") => new(name)
    {
        Payload = new { friendStatus = level > 0 ? 1 : 0, friendshipLevel = level },
    };

    object Requests(Call call)
    {
        var page = backend.Db.Read(sql => Requests(sql, call));
        // Rows come newest first, so the first id is the highest on the page; an empty page gives
        // 0. Done after the read has ended.
        backend.Area<NoticeRoutes>().SeeRequests(call, page.FirstOrDefault()?.Id ?? 0);
        return page;
    }

    List<FriendRequest> Requests(Sql sql, Call call) => sql
        .Rows($"""
            SELECT id, account, status, at FROM friend_request
            WHERE target = ?1 AND id < ?2 AND account NOT IN {Asker.Strangers} ORDER BY id DESC LIMIT ?3
            """, row => (Id: row.GetInt64(0), From: row.GetInt64(1), Status: row.GetInt32(2), Date: row.GetInt64(3)),
            call.Me, call.Before(), backend.Options.PageSize)
        .ConvertAll(request =>
        {
            var applicant = backend.Profiles.Read(sql, request.From, call.Asker);
            return new FriendRequest(request.Id, applicant.Id, applicant.Name, applicant.Avatar, applicant.Intro,
                request.Status, request.Date);
        });

    string Accept(Call call)
    {
        var applicant = backend.Db.Write(sql =>
        {
            var (_, from, status) = Received(sql, call);
            // A closed request was withdrawn or ended by a block and is gone for good. An accepted
            // or rejected one is answered with the present level, so accepting twice shows the
            // friendship and does not begin it again.
            Refusal.Unless(status != RequestStatus.Closed, "requestGone");
            if (status != RequestStatus.Open) throw Changed(Friendships.Level(sql, call.Me, from));

            // The record is dropped; what counts is that a refusal thrown here keeps the
            // friendship from beginning.
            backend.Profiles.ReadActive(sql, from, call.Asker);
            backend.Friendships.Begin(sql, call.Me, from);
            return from;
        });
        backend.Friendships.TellBegan(call.Me, applicant);
        return call.Say("requestAccepted");
    }

    string Reject(Call call)
    {
        backend.Db.Write(sql =>
        {
            var (id, from, status) = Received(sql, call);
            if (status != RequestStatus.Open) throw Changed(Friendships.Level(sql, call.Me, from));
            backend.Friendships.Settle(sql, id, RequestStatus.Rejected);
        });
        return call.Say("requestRejected");
    }

    /// <summary>
    /// Finds the request only if it was sent to the caller. Somebody else's id looks the same as
    /// one that does not exist: a changed relation with level 0.
    /// </summary>
    static (long Id, long From, RequestStatus Status) Received(Sql sql, Call call)
    {
        var id = call.Id("applyId");
        var found = sql.Rows("SELECT account, status FROM friend_request WHERE id = ?1 AND target = ?2",
            row => (row.GetInt64(0), (RequestStatus)row.GetInt32(1)), id, call.Me);
        return found is [var (from, status)] ? (id, from, status) : throw Changed(level: 0);
    }

    /// <summary>
    /// Runs the same steps as Apply, so it may only send a request. Just the two refusals that mean
    /// an existing or new friendship count as success; others, such as "blockedPair", still reach
    /// the client.
    /// </summary>
    void Add(Call call)
    {
        try
        {
            Apply(call, call.Id("userId"));
        }
        catch (Refusal refusal) when (refusal.Name is "relationChanged" or "friendsNow")
        {
            // They are friends, which is what was wished.
        }
    }

    /// <summary>
    /// End says whether there was a friendship, so removing somebody twice tells nobody a second
    /// time.
    /// </summary>
    void Remove(Call call)
    {
        var other = call.Id("userId");
        var wereFriends = backend.Db.Write(sql => Friendships.End(sql, call.Me, other));
        if (!wereFriends) return;

        backend.Teams.Part(call.Me, other, isBlocked: false);
        backend.Friendships.TellEnded(call.Me, other);
    }

    object List(Call call)
    {
        var size = backend.Options.PageSize;
        // Despite its name, the offset is a page number from 0: page 2 with a size of 20 skips 40
        // rows. The product is made as a long so that a high page cannot overflow.
        var page = call.OptionalNumber("offset", 0, Call.LastPageNumber) ?? 0;
        // A pair is one row, and the sum less the caller's id leaves the other: 100001 + 100007 -
        // 100007 = 100001. Friends of equal level are sorted by id, so that pages do not overlap
        // by chance.
        return backend.Db.Read(sql => sql
            .Rows($"""
                SELECT low + high - ?1 AS friend FROM friendship
                WHERE (low = ?1 OR high = ?1) AND friend NOT IN {Asker.Strangers}
                ORDER BY level DESC, friend LIMIT ?2 OFFSET ?3
                """, row => row.GetInt64(0), call.Me, size, (long)page * size)
            .ConvertAll(id => backend.Profiles.Read(sql, id, call.Asker).AsRow()));
    }

    object Levels(Call call)
    {
        var asked = ReadIds(call.Text("userIdListString"));
        return backend.Db.Read(sql => asked.Select(id => new
        {
            selfUserId = call.Me,
            userId = id,
            friendshipLevel = Friendships.Level(sql, call.Me, id),
        }).ToList());
    }

    /// <summary>
    /// The ids come as JSON inside a text, such as "[100001,100002]". The word null counts as an
    /// empty list; text that is not an array of whole numbers is refused as unreadable, and so does
    /// not surface as a JsonException.
    /// </summary>
    static long[] ReadIds(string list)
    {
        try
        {
            var ids = JsonSerializer.Deserialize<long[]>(list) ?? [];
            Refusal.Unless(ids.Length <= MostAsked);
            return ids;
        }
        catch (JsonException)
        {
            throw new Refusal("unreadable");
        }
    }

    sealed record FriendRequest(long Id, long ApplicantId, string ApplicantName, string ApplicantAvatar,
        string ApplicantIntro, int ApplyStatus, long ApplyDate);
}
