using Lumo.App;
using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// The gacha: open an order, fetch the pool, draw within the order.
public partial class HttpManager
{
    /// <summary>The pools that the mall shows among its items.</summary>
    public Task<ResultWithCodeAndData<List<ShopGachaEntranceData>>> GetGachaEntrances() =>
        Post("/gacha/entrances").AsEnvelope<List<ShopGachaEntranceData>>();

    /// <summary>Opens an order; the data is its id.</summary>
    public Task<ResultWithCodeAndData<string>> GetGachaInfo() => Post("/gacha/").AsEnvelopeText();

    public Task<ResultWithCodeAndData<string>> GetGachaRewards(int gachaOrderId) =>
        Post("/gacha/user", ("gachaOrderId", gachaOrderId)).AsEnvelopeText();

    public Task<ResultWithCodeAndData<GachaPoolData>> GetGachaPoolInfo(int gachaPoolId) =>
        Post("/gacha/pool", ("gachaPoolId", gachaPoolId)).AsEnvelope<GachaPoolData>();

    public Task<ResultWithCodeAndData<GachaRewardDetailData>> GetGachaPoolRewardInfo(long gachaPoolId) =>
        Post("/gacha/pool/reward/details", ("gachaPoolId", gachaPoolId)).AsEnvelope<GachaRewardDetailData>();

    public Task<ResultWithCodeAndData<List<GachaDoData>>> DoGacha(
        long gachaPoolId, long gachaTypeId, long gachaOrderId) =>
        Post("/gacha/do", ("gachaPoolId", gachaPoolId), ("gachaTypeId", gachaTypeId), ("gachaOrderId", gachaOrderId))
            .Booked($"{gachaPoolId} {gachaTypeId}").AsEnvelope<List<GachaDoData>>();
}
