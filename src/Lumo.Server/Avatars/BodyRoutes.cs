using System.Text.Json.Serialization;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Avatars;

/// <summary>
/// The avatars of an account. It always has one record at least, whose text is null until the first avatar is made.
/// </summary>
internal sealed class BodyRoutes(Backend backend) : IArea
{
    const string Select =
        "SELECT id, account, body_type, style, config, thumbnail, created, updated FROM body WHERE account = ?1";
    const int HighestStyle = 255;

    public void Map(RouteTable routes)
    {
        routes.Post("/body/get", call => backend.Db.Read(sql =>
            Own(sql, call.Me, call.OptionalNumber("bodyId", 1, int.MaxValue) ?? Current(sql, call.Me))));
        routes.Get("/body/list", call => backend.Db.Read(sql => sql.Rows(Select + " ORDER BY id", Read, call.Me)));
        routes.Get("/body/slot/count", call => backend.Db.Read(sql =>
            Math.Max(Slots(sql, call.Me), Count(sql, call.Me))));
        routes.Post("/body/add", Add);
        routes.Command("/body/update", Update);
        routes.Command("/body/set", Wear);
        routes.Command("/body/delete", Delete);
    }

    Body Add(Call call)
    {
        var avatar = AvatarText.Read(call.Text("body"));
        return backend.Db.Write(sql =>
        {
            Refusal.Unless(Count(sql, call.Me) < Slots(sql, call.Me), "bodySlots");
            backend.Belongings.Admit(sql, call.Me, avatar);
            var style = call.OptionalNumber("style", 0, HighestStyle) ?? 0;
            var thumbnail = backend.Objects.PictureOf(sql, call.Me, call.Text("bodyThumbnail"), present: "");
            var id = sql.Insert("""
                INSERT INTO body (account, body_type, style, config, thumbnail, created, updated)
                VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?6)
                """, call.Me, TypeOf(call, avatar), style, avatar.Text, thumbnail, backend.Now);
            return Own(sql, call.Me, id);
        });
    }

    void Update(Call call)
    {
        var avatar = AvatarText.Read(call.Text("body"));
        backend.Db.Write(sql =>
        {
            var body = Own(sql, call.Me, call.Id("bodyId"));
            backend.Belongings.Admit(sql, call.Me, avatar);
            var style = call.OptionalNumber("style", 0, HighestStyle) ?? body.RenderingStyle;
            var thumbnail = backend.Objects.PictureOf(sql, call.Me, call.Text("bodyThumbnail"), body.BodyThumbnail);
            sql.Run(
                "UPDATE body SET body_type = ?2, style = ?3, config = ?4, thumbnail = ?5, updated = ?6 WHERE id = ?1",
                body.Id, TypeOf(call, avatar), style, avatar.Text, thumbnail, backend.Now);
            backend.Objects.Release(sql, call.Me, body.BodyThumbnail);
        });
    }

    void Wear(Call call) => backend.Db.Write(sql =>
    {
        var body = Own(sql, call.Me, call.Id("bodyId"));
        sql.Run("UPDATE account SET current_body = ?2 WHERE id = ?1", call.Me, body.Id);
    });

    void Delete(Call call) => backend.Db.Write(sql =>
    {
        // Who got no answer asks again.
        if (!sql.Any("SELECT 1 FROM body WHERE id = ?1", call.Id("bodyId"))) return;
        var body = Own(sql, call.Me, call.Id("bodyId"));
        Refusal.Unless(Count(sql, call.Me) > 1, "bodyLast");
        Refusal.Unless(body.Id != Current(sql, call.Me), "bodyCurrent");
        sql.Run("DELETE FROM body WHERE id = ?1", body.Id);
        backend.Objects.Release(sql, call.Me, body.BodyThumbnail);
    });

    // 0 is the client's "unknown".
    static int TypeOf(Call call, AvatarText avatar) =>
        call.OptionalNumber("bodyType", 0, (int)BodyType.Male) is > 0 and int given ? given : (int)avatar.BodyType;

    static long Current(Sql sql, long account) => sql.Number("SELECT current_body FROM account WHERE id = ?1", account);

    public static long Slots(Sql sql, long account) =>
        sql.Number("SELECT body_slots FROM account WHERE id = ?1", account);

    static long Count(Sql sql, long account) => sql.Number("SELECT count(*) FROM body WHERE account = ?1", account);

    Body Own(Sql sql, long account, long id) =>
        sql.Row(Select + " AND id = ?2", Read, account, id) ?? throw new Refusal("notAllowed");

    Body Read(SqliteDataReader row) => new(
        row.GetInt64(0), row.GetInt64(1), row.GetInt32(2), row.GetInt32(3), row[4] as string, row.GetString(5),
        backend.TimeText(row.GetInt64(6)), backend.TimeText(row.GetInt64(7)));

    sealed record Body(
        long Id, long UserId, int BodyType, int RenderingStyle, [property: JsonPropertyName("body")] string? Config,
        string BodyThumbnail, string CreateTime, string UpdateTime);
}
