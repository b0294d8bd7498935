/*
 * Handles signing out, asking for deletion, invitation codes, push tokens, device reports and
 * quick entry into accounts. Sessions opens and closes the sessions, and the account work that
 * belongs to such a step is handed to it as a callback on the database. The other changes run in a
 * write of their own, and a broken rule leaves through Refusal.
 */
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Notices;

namespace Lumo.Server.People;

/// <summary>What a signed-in account does with itself, and the operator's way into other accounts.</summary>
internal sealed class AccountRoutes(Backend backend) : IArea
{
    const int DetailLength = 200;
    const int PushTokenLength = 4096;

    static readonly string[] DeviceFields =
        ["channel", "deviceInfo", "romVersion", "appVersion", "deviceId", "language", "zone"];

    public void Map(RouteTable routes)
    {
        routes.Command("/logout", SignOut);
        routes.Post("/user/deactivate/submit", Deactivate);
        routes.Command("/invite/code/use", UseInvitation);
        routes.Command("/push/update", KeepPushToken);
        routes.Command("/user/daily/upload", KeepDeviceReport);

        routes.Get("/user/operator/is", call => call.Caller!.Role == Role.Operator ? 1 : 0);
        routes.Post("/login/quick", EnterAsOther);
        routes.Post("/register/quick", call => backend.Sessions.Open(call, sql => backend.Accounts.Create(sql)));
    }

    /// <summary>
    /// Without a caller there is no session to close, and the call still succeeds, so signing out
    /// twice does no harm.
    /// </summary>
    void SignOut(Call call)
    {
        if (call.Caller != null) backend.Sessions.Close(call.Me);
    }

    string Deactivate(Call call)
    {
        var message = UserText.Clean(call.Text("message"), UserText.ReportLength);
        var contact = UserText.Clean(call.Text("contact"), DetailLength);
        backend.Sessions.Close(call.Me, sql =>
        {
            // This only starts the wait. Accounts.EraseOverdue erases the account once
            // DeactivateDays have passed since this time, and a sign-in by phone or outside
            // identity before then clears it again.
            sql.Run("UPDATE account SET deactivated = ?2 WHERE id = ?1", call.Me, backend.Now);
            sql.Run("INSERT INTO deactivation (account, message, contact, at) VALUES (?1, ?2, ?3, ?4)",
                call.Me, message, contact, backend.Now);
        });
        return call.Say("deactivated", backend.Options.DeactivateDays);
    }

    void UseInvitation(Call call) => backend.Db.Write(sql =>
    {
        var code = call.Text("code").Trim();
        // No match comes back as 0, which the next check refuses. A sleeping account cannot
        // invite.
        var inviter = sql.Number("SELECT id FROM account WHERE uid = ?1 AND deactivated IS NULL", code);
        Refusal.Unless(inviter > 0, "inviteCodeUnknown");
        Refusal.Unless(inviter != call.Me, "inviteCodeOwn");
        // The condition on invited_by lets an account use one code in its life. A second try
        // changes no row, so noted is 0 and neither the deed nor the notice reaches the inviter
        // again.
        var noted = sql.Run(
            "UPDATE account SET invited_by = ?2 WHERE id = ?1 AND invited_by IS NULL", call.Me, inviter);
        Refusal.Unless(noted > 0, "inviteCodeUsed");
        backend.Deeds.Note(sql, Deed.Invite, inviter, call.Me);
        backend.Notifier.Tell(sql, inviter, NoticeType.Invited, call.Me);
    });

    void KeepPushToken(Call call)
    {
        var token = call.Text("deviceToken");
        Refusal.Unless(token.Length is > 0 and <= PushTokenLength);
        backend.Db.Write(sql =>
            sql.Run("INSERT OR REPLACE INTO push_token (account, token) VALUES (?1, ?2)", call.Me, token));
    }

    void KeepDeviceReport(Call call)
    {
        // Each field takes one line of the stored text, so a value must not bring line breaks of
        // its own, which would look like further fields.
        string Line(string field) => $"{field}: {UserText.Clean(call.Text(field), DetailLength, oneLine: true)}";
        var details = string.Join('\n', DeviceFields.Select(Line));
        backend.Db.Write(sql => sql.Run(
            "INSERT OR REPLACE INTO device_report (account, day, details) VALUES (?1, ?2, ?3)",
            call.Me, backend.Today, details));
    }

    object EnterAsOther(Call call)
    {
        var account = backend.Sessions.Open(call, sql => Ordinary(sql, call.Text("identifier")));
        return backend.Profiles.OwnRecord(account);
    }

    /// <summary>
    /// One text is compared with phone, uid and id alike: "100001" finds the account with that id,
    /// while uids made by Accounts have eight digits. Only accounts with the plain user role pass,
    /// so an operator's account cannot be entered this way.
    /// </summary>
    static long Ordinary(Sql sql, string phoneUidOrId)
    {
        var id = sql.Number("SELECT id FROM account WHERE ?1 IN (phone, uid, CAST(id AS TEXT)) AND deactivated IS NULL",
            phoneUidOrId.Trim());
        Refusal.Unless(id > 0, "accountGone");
        Refusal.Unless((Role)sql.Number("SELECT role FROM account WHERE id = ?1", id) == Role.User, "notAllowed");
        return id;
    }
}
