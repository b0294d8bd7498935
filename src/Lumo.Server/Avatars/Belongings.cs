using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.Avatars;

/// <summary>The parts and patterns that accounts own.</summary>
internal sealed class Belongings(Backend backend)
{
    public static HashSet<int> Of(Sql sql, long account) =>
        [.. sql.Rows("SELECT item FROM owned_asset WHERE account = ?1", row => row.GetInt32(0), account)];

    /// <summary>Tells of each part, pattern or preset whether the account may wear it.</summary>
    public Func<Wearable, bool> Usable(long account)
    {
        var owned = backend.Db.Read(sql => Of(sql, account));
        return IsUsable;

        bool IsUsable(Wearable item) => item.Free || owned.Contains(backend.Wardrobe.Owning(item).Id)
            || item.Pieces?.All(piece => IsUsable(backend.Wardrobe.Line(piece, ""))) == true;
    }

    /// <summary>False when it was owned already.</summary>
    public bool Grant(Sql sql, long account, int item, string source) =>
        sql.Run("INSERT OR IGNORE INTO owned_asset (account, item, source, at) VALUES (?1, ?2, ?3, ?4)",
            account, item, source, backend.Now) > 0;

    /// <summary>
    /// Refuses an avatar that wears what its account lacks. Who chooses a starter figure is given what it wears.
    /// </summary>
    public void Admit(Sql sql, long account, AvatarText avatar)
    {
        var worn = backend.Wardrobe.Priced(avatar);
        var lacking = worn.Except(Of(sql, account)).ToList();
        Refusal.Unless(lacking.Count == 0 || backend.Wardrobe.Starters.Any(worn.SetEquals), "avatarNotOwned");
        lacking.ForEach(item => Grant(sql, account, item, "starter"));
    }
}
