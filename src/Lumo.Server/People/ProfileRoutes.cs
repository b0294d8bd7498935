using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Profiles, presence, and the links about the service.</summary>
internal sealed class ProfileRoutes(Backend backend) : IArea
{
    public void Map(RouteTable routes)
    {
        routes.Get("/user/", Profile);
        routes.Post("/user/profile/update", Update);
        routes.Post("/user/profile", Update);
        routes.Command("/user/online-status/modify", SetPresence);
        routes.Command("/user/online-status/update", SetPresence);
        routes.Post("/user/online-status/friends", Friends);
        routes.Post("/about/list", call =>
            backend.Announcements.About.Select(about => new
            {
                about.Id,
                about.Type,
                title = about.Title[call.Language],
                about.Link,
            }));
    }

    object Profile(Call call) =>
        backend.Db.Read(sql => backend.Profiles.ReadActive(sql, call.Id("userId"), call.Asker)).AsUser();

    object Update(Call call)
    {
        var present = backend.Db.Read(sql => Accounts.NameOf(sql, call.Me));
        var name = call.Optional("name") is { } given && given != present ? backend.UserText.Name(given) : present;
        var intro = call.Optional("intro") is { } text ? backend.UserText.Public(text, UserText.IntroLength) : null;
        return backend.Db.Write(sql =>
        {
            var old = backend.Profiles.Read(sql, call.Me, call.Asker);
            if (name != old.Name)
            {
                // Later names cost a card.
                Refusal.Unless(old.Name == "", "renameCard");
                backend.Accounts.SetName(sql, call.Me, name);
            }

            sql.Run("UPDATE account SET gender = ?2, intro = ?3, avatar = ?4, cover = ?5, updated = ?6 WHERE id = ?1",
                call.Me,
                call.OptionalNumber("gender", 0, 1) ?? old.Gender,
                intro ?? old.Intro,
                backend.Objects.PictureOf(sql, call.Me, call.Text("avatar"), old.Avatar),
                backend.Objects.PictureOf(sql, call.Me, call.Text("cover"), old.Cover),
                backend.Now);
            foreach (var picture in (string[])[old.Avatar, old.Cover]) backend.Objects.Release(sql, call.Me, picture);
            return backend.Profiles.Read(sql, call.Me, call.Asker).AsUser();
        });
    }

    void SetPresence(Call call) => backend.Presence[call.Me] = call.Choice<OnlineStatus>("status");

    object Friends(Call call) => backend.Db.Read(sql => sql.Rows(
            """
            SELECT a.id FROM friendship f JOIN account a ON a.id = f.low + f.high - ?1
            WHERE (f.low = ?1 OR f.high = ?1) AND a.id > ?2 AND a.deactivated IS NULL ORDER BY a.id LIMIT ?3
            """, row => row.GetInt64(0), call.Me, call.Cursor() ?? 0, backend.Options.PageSize)
        .Select(id => backend.Profiles.Read(sql, id, call.Asker))
        .Select(one => new { one.Id, one.Name, one.Gender, one.Avatar, one.OnlineStatus, CanInvite = !one.IsInTeam })
        .ToList());
}
