using System.Globalization;
using System.Text.Json.Nodes;
using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Money;
using Lumo.Server.Storage;

namespace Lumo.Server.Store;

/// <summary>The lucky draw. A visit opens an order, within which one draws as often as the balance allows.</summary>
internal sealed class GachaRoutes(Backend backend) : IArea
{
    const string RulesPage = "/gacha/rules/", Reason = "draw";
    const string OfSuit = "0", OfRest = "1";
    const int KeepsTexts = 1;

    public void Map(RouteTable routes)
    {
        routes.Post("/gacha/entrances", call => backend.LuckyDraw.Pools.Select(pool => new
        {
            name = pool.Name[call.Language],
            description = pool.About[call.Language],
            cover = CoverOf(pool),
            video = FilmOf(pool),
            type = KeepsTexts,
            gachaId = pool.Id,
        }));
        routes.Post("/gacha/", Open);
        routes.Post("/gacha/pool", Offer);
        routes.Post("/gacha/pool/reward/details", Overview);
        routes.Post("/gacha/do", Draw);
        routes.Post("/gacha/user", LastPrizes);
        backend.Area<WebPages>().Fill(RulesPage, Rules);
    }

    /// <summary>One order an account, so that none pile up. Each visit gets a new number.</summary>
    object Open(Call call) => backend.Db.Write(sql =>
        sql.Insert("INSERT OR REPLACE INTO gacha_order (account, at) VALUES (?1, ?2)", call.Me, backend.Now));

    object Offer(Call call)
    {
        var pool = Asked(call);
        return new
        {
            pool.Id,
            cover = FiguresOf(pool),
            picture = FiguresOf(pool),
            video = FilmOf(pool),
            gachaStrategy = new { description = backend.LuckyDraw.Note[call.Language], presetTimes = pool.Sure.Every },
            deadline = BeginOf(pool) + Backend.Days(pool.Days),
            gachaTypeList = backend.LuckyDraw.Ways.Select(way =>
                new { way.Id, currencyType = Currency.GachaCoin, currencyValue = way.GachaCoin }),
        };
    }

    object Overview(Call call)
    {
        var (pool, collector) = (Asked(call), backend.Showcase.CollectorOf(call.Asker));
        var suits = pool.Items.ToLookup(backend.Showcase.SuitWith);
        return new
        {
            gachaRuleUrl = backend.Address("www", $"{RulesPage}{pool.Id}"),
            gachaRewardDetailList = suits.OrderBy(suit => suit.Key?.Id ?? int.MaxValue).Select(suit => new
            {
                detailType = suit.Key == null ? OfRest : OfSuit,
                bodySuitVo = Collection(pool, suit.Key, collector),
                title = suit.Key?.Name[call.Language] ?? call.Say("drawRest"),
                picture = CoverOf(pool),
                itemList = suit.Select(item => backend.Showcase.Item(item, collector)),
            }),
        };
    }

    object Draw(Call call)
    {
        var pool = Asked(call);
        var id = call.Id("gachaTypeId");
        var way = backend.LuckyDraw.Ways.FirstOrDefault(way => way.Id == id) ?? throw new Refusal("badValue");
        return call.Once(sql =>
        {
            var opened = sql.Number("SELECT at FROM gacha_order WHERE id = ?1 AND account = ?2",
                call.Id("gachaOrderId"), call.Me);
            Refusal.Unless(opened >= BeginOf(pool), "drawOver");
            backend.Wallets.Book(sql, call.Me, Currency.GachaCoin, -way.GachaCoin, Reason);

            var drawn = (int)sql.Number("SELECT draws FROM gacha_count WHERE account = ?1 AND pool = ?2",
                call.Me, pool.Id);
            sql.Run("INSERT OR REPLACE INTO gacha_count (account, pool, draws) VALUES (?1, ?2, ?3)",
                call.Me, pool.Id, drawn + way.Draws);
            var collector = backend.Showcase.CollectorOf(sql, call.Asker);
            var prizes = Enumerable.Range(drawn + 1, way.Draws)
                .Select(number => Take(sql, call.Me, pool, pool.Draw(number, collector.Owns), collector)).ToList();
            sql.Run("UPDATE gacha_order SET prizes = ?2 WHERE account = ?1", call.Me, Replies.JsonText(prizes));
            return prizes;
        });
    }

    /// <summary>For somebody whom the answer to a draw has not reached.</summary>
    JsonNode? LastPrizes(Call call) => JsonNode.Parse(backend.Db.Read(sql => sql.Rows(
        "SELECT prizes FROM gacha_order WHERE id = ?1 AND account = ?2", row => row.GetString(0),
        call.Id("gachaOrderId"), call.Me)).FirstOrDefault("[]"));

    object Take(Sql sql, long account, DrawPool pool, Wearable prize, Collector collector)
    {
        var item = backend.Showcase.Item(prize, collector);
        var coins = item.IsOwn ? backend.LuckyDraw.CoinsFor(prize) : 0;
        backend.Gifts.Hand(sql, account, item.IsOwn ? new([], coins) : new([prize.Id]), Reason);
        collector.Owned.Add(prize.Id);

        // Complete means: by this prize.
        var collection = Collection(pool, backend.Showcase.SuitWith(prize), collector);
        var picture = backend.Picture($"prize_{prize.Line}.png");
        return new
        {
            gachaItem = new
            {
                picture,
                itemVo = item with { Thumbnail = picture },
                conclusionPicture = "",
                currencyType = Currency.Coin,
                currencyValue = coins,
            },
            bodySuit = item.IsOwn ? collection with { Status = SuitRow.Begun } : collection,
            assetMetaData = backend.Showcase.Asset(prize, collector.Body, collector.Language),
        };
    }

    /// <summary>What belongs to no suit makes one collection under the pool's name.</summary>
    SuitRow Collection(DrawPool pool, RoleSuit? suit, Collector collector) => suit != null
        ? backend.Showcase.Suit(suit, collector)
        : new(pool.Id, pool.Name[collector.Language], Rarity: 0, (int)collector.Body,
            Showcase.Progress([.. pool.Items.Where(item => backend.Showcase.SuitWith(item) == null)], collector),
            CoverOf(pool), CoverOf(pool));

    Dictionary<string, object>? Rules(Call call, string number, Language language)
    {
        if (backend.LuckyDraw.Pools.FirstOrDefault(pool => $"{pool.Id}" == number) is not { } pool) return null;

        var rows = pool.Chances.OrderBy(chance => chance.Key).Select(chance =>
        {
            var things = pool.Items.Count(item => item.Rarity == chance.Key);
            var each = (double)chance.Value / things;
            string[] cells = [Stars(chance.Key), $"{things}", Share(chance.Value), Share(each)];
            return $"<tr>{string.Concat(cells.Select(cell => $"<td>{cell}</td>"))}</tr>";
        });
        return new()
        {
            ["name"] = pool.Name[language],
            ["note"] = backend.LuckyDraw.Note[language],
            ["chances"] = new Html(string.Concat(rows)),
            ["doubles"] = string.Join(", ", backend.LuckyDraw.Doubles.Select(pay => $"{Stars(pay.Key)} {pay.Value}")),
        };
    }

    static string Stars(int count) => new('★', count);

    static string Share(double chance) =>
        (chance / DrawPool.Whole).ToString("0.## %", CultureInfo.InvariantCulture);

    DrawPool Asked(Call call)
    {
        var id = call.Id("gachaPoolId");
        return backend.LuckyDraw.Pools.FirstOrDefault(pool => pool.Id == id) ?? throw new Refusal("itemGone");
    }

    long BeginOf(DrawPool pool) => backend.Now - backend.Now % Backend.Days(pool.Days);

    string CoverOf(DrawPool pool) => backend.Picture($"gacha_{pool.Id}_cover.png");

    /// <summary>The same people from head to foot.</summary>
    string FiguresOf(DrawPool pool) => backend.Picture($"gacha_{pool.Id}.png");

    string FilmOf(DrawPool pool) => backend.Picture($"gacha_{pool.Id}.mp4");
}
