using System.Security.Cryptography;
using Lumo.Server.Avatars;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Money;

namespace Lumo.Server.People;

/// <summary>The life of an account: made at its first sign-in, named, put to sleep, erased.</summary>
internal sealed class Accounts(Backend backend)
{
    /// <summary>Lower ids belong to the residents.</summary>
    public const long FirstId = 100_001;

    /// <summary>The public numbers of people, the end excluded. Lower ones are kept for the residents.</summary>
    const int FirstUid = 30_000_000, EndOfUids = 100_000_000;

    static readonly string[] PersonalTables =
    [
        "body", "outfit", "combination", "push_token", "device_report", "deactivation", "whereabouts", "booked",
    ];

    /// <summary>The same, where one account can have hundreds of thousands of rows.</summary>
    static readonly string[] LargeTables = ["comment", "comment_like", "post_like", "notice", "feedback", "report", "object"];

    static readonly string[] Erasure =
    [
        """
        UPDATE account SET phone = NULL, name = '', name_key = NULL, birthday = '', intro = '', email = '', area = '',
            avatar = '', cover = '', home = NULL, current_body = NULL, erased = deactivated WHERE id = ?1
        """,
        "UPDATE identity SET account = NULL WHERE account = ?1",
        "DELETE FROM follow WHERE account = ?1 OR target = ?1",
        "DELETE FROM block WHERE account = ?1 OR target = ?1",
        "DELETE FROM friend_request WHERE account = ?1 OR target = ?1",
        "DELETE FROM friendship WHERE low = ?1 OR high = ?1",
        .. PersonalTables.Select(table => $"DELETE FROM {table} WHERE account = ?1"),
    ];

    /// <summary>An account has got its first name. Raised inside the transaction.</summary>
    public event Action<Sql, long>? Named;

    /// <summary>Without a name, with an avatar record that has no text yet, and with the start balance.</summary>
    public long Create(Sql sql, string? phone = null)
    {
        var options = backend.Options;
        var id = Math.Max(FirstId, sql.Number("SELECT max(id) FROM account") + 1);
        sql.Run("""
            INSERT INTO account (id, uid, phone, body_slots, outfit_slots, created, updated)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?6)
            """, id, FreeUid(sql), phone, options.BodySlots, options.OutfitSlots, backend.Now);
        var body = sql.Insert(
            "INSERT INTO body (account, body_type, style, thumbnail, created, updated) VALUES (?1, ?2, 0, '', ?3, ?3)",
            id, (int)BodyType.Female, backend.Now);
        sql.Run("UPDATE account SET current_body = ?2 WHERE id = ?1", id, body);
        foreach (var (currency, amount) in Enum.GetValues<Currency>().Zip(options.StartBalance))
        {
            backend.Wallets.Book(sql, id, currency, amount, "start", "");
        }

        return id;
    }

    /// <summary>The account of a proved phone number, made or woken as needed.</summary>
    public long AdmitPhone(Sql sql, string phone, Call? call = null)
    {
        var id = sql.Number("SELECT id FROM account WHERE phone = ?1", phone);
        if (id == 0) id = Create(sql, phone);
        Wake(sql, id, call);
        sql.Run("UPDATE account SET role = ?2 WHERE id = ?1",
            id, (int)(phone == backend.Options.OperatorPhone ? Role.Operator : Role.User));
        return id;
    }

    /// <summary>The account of a proved outside identity, made or woken as needed.</summary>
    public long AdmitIdentity(Sql sql, string type, string uid, Call call)
    {
        var id = sql.Number("SELECT account FROM identity WHERE type = ?1 AND uid = ?2", type, uid);
        if (id == 0) id = Create(sql);
        sql.Run("UPDATE identity SET account = ?3 WHERE type = ?1 AND uid = ?2", type, uid, id);
        Wake(sql, id, call);
        return id;
    }

    /// <summary>Who signs in again takes the deletion back, and is told so.</summary>
    static void Wake(Sql sql, long account, Call? call)
    {
        var slept = sql.Run("UPDATE account SET deactivated = NULL WHERE id = ?1 AND deactivated IS NOT NULL", account) > 0;
        if (slept) call?.SetHeader("lumo-msg", Uri.EscapeDataString(call.Say("woken")));
    }

    /// <summary>
    /// Also where a capital "i" stands for an "l", which look the same, and where somebody's number is in it, by which their
    /// friends look for them.
    /// </summary>
    public bool IsTaken(Sql sql, string name, long asker) => backend.Residents.IsNamed(name) || sql.Any("""
        SELECT 1 FROM account WHERE id <> ?2
            AND (name_key = ?1 OR replace(name, 'I', 'l') = replace(?3, 'I', 'l') OR instr(?1, uid))
        """, UserText.Key(name), asker, name);

    /// <summary>Who has this name, residents in either language; 0 when nobody has.</summary>
    public long Find(Sql sql, string name) => backend.Residents.Find(name)?.Id
        ?? sql.Number("SELECT id FROM account WHERE name_key = ?1 AND deactivated IS NULL", UserText.Key(name));

    public static string NameOf(Sql sql, long account) =>
        sql.Text("SELECT name FROM account WHERE id = ?1", account) ?? "";

    /// <param name="name">Has passed <see cref="UserText.Name"/>.</param>
    public void SetName(Sql sql, long account, string name)
    {
        Refusal.Unless(!IsTaken(sql, name, account), "nameTaken");
        var isFirst = NameOf(sql, account) == "";
        sql.Run("UPDATE account SET name = ?2, name_key = ?3, updated = ?4 WHERE id = ?1",
            account, name, UserText.Key(name), backend.Now);
        if (isFirst) Named?.Invoke(sql, account);
    }

    /// <summary>Removes what is personal from accounts that have slept too long. Their ids are never used again.</summary>
    public void EraseOverdue(Sql sql)
    {
        var overdue = sql.Rows("SELECT id FROM account WHERE erased IS NULL AND deactivated <= ?1",
            row => row.GetInt64(0), backend.Clock.Sure - Backend.Days(backend.Options.DeactivateDays));
        foreach (var id in overdue)
        {
            Array.ForEach(Erasure, statement => sql.Run(statement, id));
        }
    }

    /// <summary>What takes longer, afterwards. A part that a kill has left goes the next time.</summary>
    public void EraseRest()
    {
        const string Erased = "IN (SELECT id FROM account WHERE deactivated IS NOT NULL AND erased IS NOT NULL)";
        var (db, stop) = (backend.Db, backend.Stopping);
        db.ChangeInPieces("UPDATE post SET status = 0, word = '', stickers = ''", "post", stop,
            $"account {Erased} AND (status <> 0 OR word <> '' OR stickers <> '')");
        foreach (var table in LargeTables) db.DeleteInPieces(table, stop, $"account {Erased}");
        db.DeleteInPieces("notice", stop, $"actor {Erased}");
    }

    static string FreeUid(Sql sql)
    {
        while (true)
        {
            var uid = RandomNumberGenerator.GetInt32(FirstUid, EndOfUids).ToString();
            if (!sql.Any("SELECT 1 FROM account WHERE uid = ?1", uid)) return uid;
        }
    }
}
