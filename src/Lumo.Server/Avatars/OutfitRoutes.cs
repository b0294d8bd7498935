using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Money;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Avatars;

/// <summary>The outfits that people save in the editor, and the places for them.</summary>
internal sealed class OutfitRoutes(Backend backend) : IArea
{
    const string Select = "SELECT id, name, body_type, thumbnail, config FROM outfit WHERE account = ?1";

    readonly Price _slot = backend.Prices.OutfitSlot;

    public void Map(RouteTable routes)
    {
        routes.Get("/user/suit/list", List);
        routes.Get("/user/suit/", call => backend.Db.Read(sql => Own(sql, call.Me, call.Id("suitId"))));
        routes.Get("/user/suit/count", call => backend.Db.Read(sql => Places(sql, call.Me)));
        routes.Post("/user/suit/save", Save);
        routes.Post("/user/suit/name/update", Rename);
        routes.Post("/user/suit/delete", Delete);
        routes.Get("/user/suit/purchase/info", Offer);
        routes.Post("/user/suit/purchase", BuySlot);
    }

    List<Outfit> List(Call call)
    {
        var all = call.OptionalNumber("showAll", 0, 1) == 1;
        var bodies = all ? Wearable.BothBodies : call.Number("bodyType", 0, Wearable.BothBodies);
        return backend.Db.Read(sql => sql.Rows(Select + " AND body_type & ?2 AND id < ?3 ORDER BY id DESC LIMIT ?4",
            Read, call.Me, bodies, call.Before(), call.PageSize()));
    }

    Outfit Save(Call call)
    {
        var (name, config) = (Name(call), UserText.Json(call.Text("suitConfig"), AvatarText.MostBytes));
        return backend.Db.Write(sql =>
        {
            Refusal.Unless(Places(sql, call.Me).RemainCount > 0, "outfitSlots");
            var thumbnail = backend.Objects.PictureOf(sql, call.Me, call.Text("thumbnail"), present: "");
            var id = sql.Insert("""
                INSERT INTO outfit (account, name, body_type, thumbnail, config, created)
                VALUES (?1, ?2, ?3, ?4, ?5, ?6)
                """, call.Me, name, (int)call.Choice<BodyType>("bodyType"), thumbnail, config, backend.Now);
            return Own(sql, call.Me, id);
        });
    }

    string Rename(Call call)
    {
        var name = Name(call);
        backend.Db.Write(sql =>
            sql.Run("UPDATE outfit SET name = ?2 WHERE id = ?1", Own(sql, call.Me, call.Id("suitId")).Id, name));
        return call.Say("outfitRenamed");
    }

    string Delete(Call call)
    {
        backend.Db.Write(sql =>
        {
            // Who got no answer asks again.
            if (!sql.Any("SELECT 1 FROM outfit WHERE id = ?1", call.Id("suitId"))) return;
            var outfit = Own(sql, call.Me, call.Id("suitId"));
            sql.Run("DELETE FROM outfit WHERE id = ?1", outfit.Id);
            backend.Objects.Release(sql, call.Me, outfit.Thumbnail);
        });
        return call.Say("outfitDeleted");
    }

    object Offer(Call call) => new
    {
        price = _slot.Amount,
        currencyType = _slot.Currency,
        hasEnoughCurrency = backend.Db.Read(sql => Wallets.Balance(sql, call.Me, _slot.Currency)) >= _slot.Amount,
    };

    object BuySlot(Call call) => call.Once(sql =>
    {
        _slot.Confirm(call);
        Refusal.Unless(Places(sql, call.Me).TotalCount < backend.Options.MaxOutfitSlots, "full");
        backend.Wallets.Book(sql, call.Me, _slot.Currency, -_slot.Amount, "outfit slot");
        sql.Run("UPDATE account SET outfit_slots = outfit_slots + 1 WHERE id = ?1", call.Me);
        return call.Say("outfitSlotBought");
    });

    // Whatever is wrong with it, this refusal keeps the naming dialog open.
    string Name(Call call)
    {
        try
        {
            return backend.UserText.Name(call.Text("name"));
        }
        catch (Refusal)
        {
            throw new Refusal("outfitName");
        }
    }

    static Counts Places(Sql sql, long account) => new(
        sql.Number("SELECT outfit_slots FROM account WHERE id = ?1", account),
        sql.Number("SELECT count(*) FROM outfit WHERE account = ?1", account));

    static Outfit Own(Sql sql, long account, long id) =>
        sql.Row(Select + " AND id = ?2", Read, account, id) ?? throw new Refusal("notAllowed");

    static Outfit Read(SqliteDataReader row) =>
        new(row.GetInt64(0), row.GetString(1), row.GetInt32(2), row.GetString(3), row.GetString(4));

    sealed record Outfit(long Id, string Name, int BodyType, string Thumbnail, string SuitConfig);

    sealed record Counts(long TotalCount, long UsedCount)
    {
        public long RemainCount => TotalCount - UsedCount;
    }
}
