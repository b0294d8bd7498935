using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>The server's clock and exchange rates. After one request the clock runs on by itself.</summary>
public class ServerMetaData
{
    const int UsualCoinsPerDiamond = 10;

    long _serverTimeStamp;
    double _realGameTimeWhenSyncTime;
    DateTime _synchronised = DateTime.UtcNow;

    static ServerMetaData() => Loop.OnReset(() => Current = new ServerMetaData());

    public static ServerMetaData Current { get; set; } = new();

    public List<ExchangeRate>? exchangeRates { get; set; } =
        [new() { from = (int)CurrencyType.DIAMOND, to = (int)CurrencyType.COIN, rate = UsualCoinsPerDiamond }];

    /// <summary>
    /// Ends when the time and the storage addresses are known; after each failure the user is asked to try again.
    /// </summary>
    public static async Task Init()
    {
        await GetServerTime(retry: true);
        await Fetch(HttpManager.Instance.GetStartUpMetaInfo, retry: true, AliyunOSSUpload.UsePlaces);
    }

    public static Task GetServerTime(bool retry) => Fetch(HttpManager.Instance.GetServerTimeStamp, retry,
        stamp => (Current._serverTimeStamp, Current._realGameTimeWhenSyncTime, Current._synchronised) =
            (stamp, Clock.Real, DateTime.UtcNow));

    public static Task GetExchangeRate(bool retry) =>
        Fetch(HttpManager.Instance.GetExchangeRate, retry, rates => Current.exchangeRates = rates);

    /// <summary>Milliseconds since 1970.</summary>
    public long GetCurrentServerTimeStamp()
    {
        // While the computer sleeps, only its own clock goes on.
        var passed = Math.Max(Clock.Real - _realGameTimeWhenSyncTime, (DateTime.UtcNow - _synchronised).TotalSeconds);
        return _serverTimeStamp + (long)(passed * 1000);
    }

    public DateTime GetCurrentServerDateTime() => DateTime.UnixEpoch.AddMilliseconds(GetCurrentServerTimeStamp());

    public DateTime GetCurrentServerLocalDateTime() => GetCurrentServerDateTime().ToLocalTime();

    /// <summary>0 unless the list names exactly this direction.</summary>
    public int GetExchangeRate(CurrencyType from, CurrencyType to) =>
        exchangeRates?.Find(known => known.from == (int)from && known.to == (int)to)?.rate ?? 0;

    static async Task Fetch<T>(Func<Task<ResultWithCodeAndData<T>>> ask, bool retry, Action<T> take)
    {
        do
        {
            var result = await ask();
            if (result is { success: true, data: { } data })
            {
                take(data);
                return;
            }
            await UIErrorManager.Instance.NetworkErrorAsync(result.error ?? LumoNetError.SerializeFailed);
        }
        while (retry);
    }
}
