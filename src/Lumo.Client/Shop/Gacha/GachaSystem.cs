using System.Globalization;
using Lumo.App.Data;

namespace Lumo.App.Gacha;

/// <summary>The lucky draw that is open: its pool, and the order within which the server lets one draw.</summary>
public class GachaSystem : Singleton<GachaSystem>
{
    int _gachaOrderId;

    /// <summary>An answer for a pool that was closed meanwhile is dropped.</summary>
    int _visit;

    /// <summary>The last draw, by pool and way, if it failed.</summary>
    (long Pool, int TypeIndex)? _failed;

    public GachaPoolData? CurrentPoolData { get; private set; }

    /// <summary>What the last draw brought.</summary>
    public List<GachaDoData>? CurrentGachaDoDataList { get; private set; }

    static HttpManager Http => HttpManager.Instance;

    public async Task<bool> OpenGachaPool(int poolId)
    {
        var visit = ++_visit;
        var order = await Http.GetGachaInfo();
        if (visit != _visit || !order.Ok
            || !int.TryParse(order.data, CultureInfo.InvariantCulture, out var orderId)) return false;

        _gachaOrderId = orderId;
        var pool = await Http.GetGachaPoolInfo(poolId);
        if (visit != _visit || pool is not { Ok: true, data: { } opened }) return false;
        CurrentPoolData = opened;
        return true;
    }

    /// <summary>
    /// Whether this draw was tried last and failed. It may be paid for all the same; then another try shows its prizes.
    /// </summary>
    public bool HasFailed(int typeIndex) => _failed == (CurrentPoolData!.id, typeIndex);

    /// <param name="typeIndex">The place of the way to draw in the pool's list.</param>
    public async Task<ResultWithCodeAndData<List<GachaDoData>>> DoGacha(int typeIndex)
    {
        var pool = CurrentPoolData!;
        var result = await Http.DoGacha(pool.id, pool.gachaTypeList![typeIndex].id, _gachaOrderId);
        CurrentGachaDoDataList = result.data;
        _failed = result.Ok ? null : (pool.id, typeIndex);
        return result;
    }

    public void CloseGachaPool()
    {
        _visit++;
        _gachaOrderId = 0;
        (CurrentPoolData, CurrentGachaDoDataList) = (null, null);
    }
}
