using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.Creation;

/// <summary>Rows of motions that people cut together and keep under a name.</summary>
internal sealed class CombinationRoutes(Backend backend) : IArea
{
    const int Most = 20, NameLength = 30, MostBytes = 64 << 10;

    public void Map(RouteTable routes)
    {
        routes.Get("/motion/count", call => backend.Db.Read(sql => Count(sql, call.Me)));
        routes.Get("/motion/list", call => backend.Db.Read(sql => sql.Rows(
            "SELECT id, name, data FROM combination WHERE account = ?1 AND id < ?2 ORDER BY id DESC LIMIT ?3",
            row => new { combineId = row.GetInt64(0), combineName = row.GetString(1), cropClipData = row.GetString(2) },
            call.Me, call.Before(), call.PageSize())));
        routes.Post("/motion/insert", Insert);
        routes.Post("/motion/update", call =>
            Change(call, "combinationRenamed", "UPDATE combination SET name = ?3 WHERE account = ?1 AND id = ?2",
                Name(call)));
        routes.Post("/motion/delete", call =>
            Change(call, "combinationDeleted", "DELETE FROM combination WHERE account = ?1 AND id = ?2"));
    }

    string Insert(Call call)
    {
        var (name, data) = (Name(call), UserText.Json(call.Text("cropClipData"), MostBytes));
        backend.Db.Write(sql =>
        {
            Refusal.Unless(Count(sql, call.Me) < Most, "combinationFull");
            sql.Run("INSERT INTO combination (account, name, data, created) VALUES (?1, ?2, ?3, ?4)",
                call.Me, name, data, backend.Now);
        });
        return call.Say("combinationSaved");
    }

    string Change(Call call, string done, string statement, params object[] values)
    {
        var changed = backend.Db.Write(sql => sql.Run(statement, [call.Me, call.Id("combineId"), .. values]));
        Refusal.Unless(changed > 0, "notAllowed");
        return call.Say(done);
    }

    static string Name(Call call) =>
        UserText.Clean(call.Text("combineName"), NameLength, oneLine: true) is { Length: > 0 } name
            ? name
            : throw new Refusal("nameEmpty");

    static long Count(Sql sql, long account) =>
        sql.Number("SELECT count(*) FROM combination WHERE account = ?1", account);
}
