namespace Lumo.Server.Http;

/// <summary>
/// <see cref="Switches"/> over HTTP, and the actions that change an account behind its client's back.
/// </summary>
internal sealed class DeveloperRoutes(Backend backend) : IArea
{
    Switches Switches => backend.Server.Switches;

    public void Map(RouteTable routes)
    {
        routes.Actions["no-name"] = id => Change("UPDATE account SET name = '', name_key = NULL WHERE id = ?1", id);
        routes.Actions["no-avatar"] = id =>
            Change("UPDATE body SET config = NULL WHERE id = (SELECT current_body FROM account WHERE id = ?1)", id);
        routes.Actions["other-device"] = id => backend.Sessions.Open(sql => Account(sql, id));
        routes.Actions["clear-rules"] = _ => Switches.Clear();
        if (!backend.Options.DeveloperRoutes) return;

        Add(routes, "/dev/do", call => Switches.Do(call.Text("action"), call.Text("value")));
        Add(routes, "/dev/rule", call => Switches.Add(ReadRule(call)));
    }

    static Rule ReadRule(Call call)
    {
        var outcome = Enum.Parse<Outcome>(call.Text("outcome"), ignoreCase: true);
        return new(call.Text("path"), outcome, call.Text("value"))
        {
            Method = call.Optional("method"),
            Times = call.OptionalNumber("times", 0, int.MaxValue) ?? 0,
        };
    }

    static void Add(RouteTable routes, string path, Action<Call> act) =>
        routes.Add(new("POST", path, ReplyKind.Status, Access.Loopback), call =>
        {
            try
            {
                act(call);
                return null;
            }
            catch (Exception failure) when (failure is ArgumentException or FormatException or OverflowException)
            {
                throw new Refusal("badValue");
            }
        });

    /// <summary>Without an id, the account that signed in last.</summary>
    static long Account(Data.Sql sql, string id)
    {
        var account = id == ""
            ? sql.Number("SELECT account FROM session ORDER BY created DESC")
            : sql.Number("SELECT id FROM account WHERE id = ?1", long.Parse(id));
        return account > 0 ? account : throw new ArgumentException("There is no such account.", nameof(id));
    }

    void Change(string statement, string id) => backend.Db.Write(sql => sql.Run(statement, Account(sql, id)));
}
