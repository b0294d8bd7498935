using System.Net.NetworkInformation;

namespace Lumo;

public static class TraceRoute
{
    /// <summary>The host's own answer to one echo request, not a list of hops: the hop limit is not applied.</summary>
    public static async Task<PingReply> GetTraceRoute(string hostname, int timeout, int maxTTL)
    {
        using var ping = new Ping();
        return await ping.SendPingAsync(hostname, timeout);
    }
}
