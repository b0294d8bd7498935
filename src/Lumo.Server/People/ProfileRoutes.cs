using System.Net;
using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Profiles, presence, feedback and reports.</summary>
internal sealed class ProfileRoutes(Backend backend) : IArea
{
    const int DetailLength = 300;
    const int MostScreenshots = 9;

    public void Map(RouteTable routes)
    {
        routes.Get("/user/", call => backend.Db.Read(sql => backend.Profiles.ReadActive(sql, call.Id("userId"), call.Asker)).AsUser());
        routes.Post("/user/profile/update", Update);
        routes.Post("/user/profile", Update);
        routes.Command("/user/online-status/modify", SetPresence);
        routes.Command("/user/online-status/update", SetPresence);
        routes.Post("/user/online-status/friends", Friends);
        routes.Command("/user/feedback", KeepFeedback);
        routes.Command("/report/", KeepReport);
        routes.Post("/about/list", call =>
            backend.Notices.About.Select(about => new { about.Id, about.Type, title = about.Title[call.Language], about.Link }));
    }

    object Update(Call call) => backend.Db.Write(sql =>
    {
        var old = backend.Profiles.Read(sql, call.Me, call.Asker);
        if (call.Optional("name") is { } name && name != old.Name) backend.Accounts.SetName(sql, call.Me, backend.UserText.Name(name));

        sql.Run("UPDATE account SET gender = ?2, intro = ?3, avatar = ?4, cover = ?5, updated = ?6 WHERE id = ?1",
            call.Me,
            call.OptionalNumber("gender", 0, 1) ?? old.Gender,
            call.Optional("intro") is { } intro ? backend.UserText.Public(intro, UserText.IntroLength) : old.Intro,
            backend.Objects.PictureOf(sql, call.Me, call.Text("avatar"), old.Avatar),
            backend.Objects.PictureOf(sql, call.Me, call.Text("cover"), old.Cover),
            backend.Now);
        return backend.Profiles.Read(sql, call.Me, call.Asker).AsUser();
    });

    void SetPresence(Call call) => backend.Presence[call.Me] = call.Choice<OnlineStatus>("status");

    object Friends(Call call) => backend.Db.Read(sql => sql.Rows(
            """
            SELECT a.id FROM friendship f JOIN account a ON a.id = f.low + f.high - ?1
            WHERE (f.low = ?1 OR f.high = ?1) AND a.id > ?2 AND a.deactivated IS NULL ORDER BY a.id LIMIT ?3
            """, row => row.GetInt64(0), call.Me, call.Cursor() ?? 0, backend.Options.PageSize)
        .Select(id => backend.Profiles.Read(sql, id, call.Asker))
        .Select(friend => new { friend.Id, friend.Name, friend.Gender, friend.Avatar, friend.OnlineStatus, friend.CanInvite })
        .ToList());

    void KeepFeedback(Call call)
    {
        var description = UserText.Clean(call.Text("description"), UserText.ReportLength);
        Refusal.Unless(description != "", "empty");
        Refusal.Unless(long.TryParse(call.Text("occurredTime"), out var occurred));
        backend.Db.Write(sql => sql.Run(
            "INSERT INTO feedback (account, description, occurred, contact, label, screenshots, device, at) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)",
            call.Me, description, occurred, Detail(call.Text("contact")), Detail(call.Text("label")), Screenshots(sql, call),
            Detail(call.Text("deviceInfo")), backend.Now));
    }

    // The reporter is the token's account, whatever the form says.
    void KeepReport(Call call) => backend.Db.Write(sql => sql.Run(
        "INSERT INTO report (account, type, source, accused, description, label, screenshots, at) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)",
        call.Me, call.Number("type", 1, 3), call.Id("sourceId"), backend.Profiles.Read(sql, call.Id("accusedId"), call.Asker).Id,
        UserText.Clean(call.Text("description"), UserText.ReportLength), Detail(WebUtility.UrlDecode(call.Text("label"))),
        Screenshots(sql, call), backend.Now));

    static string Detail(string text) => UserText.Clean(text, DetailLength);

    string Screenshots(Sql sql, Call call)
    {
        var addresses = call.Text("screenshotList").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        Refusal.Unless(addresses.Length <= MostScreenshots, "full");
        return string.Join(',', addresses.Select(address => backend.Objects.PictureOf(sql, call.Me, address, present: "")));
    }
}
