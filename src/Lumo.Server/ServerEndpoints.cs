using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Lumo.Server.Data;

namespace Lumo.Server;

/// <summary>Where a server listens: what a client puts into its host table.</summary>
public sealed record ServerEndpoints(IPEndPoint Http, IPEndPoint World, IPEndPoint Rooms)
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5), LookInterval = TimeSpan.FromMilliseconds(50);

    /// <summary>A program that starts on a busy machine takes a while to read its first answer.</summary>
    static readonly TimeSpan AnswerPatience = TimeSpan.FromSeconds(20);

    /// <summary>The server that holds this data folder now, or none. One that is just starting is waited for.</summary>
    public static async Task<ServerEndpoints?> FindAsync(string dataFolder)
    {
        var file = Path.Combine(dataFolder, DataFolder.EndpointsFile);
        var start = Stopwatch.GetTimestamp();
        while (DataFolder.IsHeld(dataFolder) && Stopwatch.GetElapsedTime(start) < Patience)
        {
            if (Read(file) is { } found) return found;
            await Task.Delay(LookInterval).ConfigureAwait(false);
        }

        return null;
    }

    /// <summary>Asks the server at "HOST:PORT" for its other two ports.</summary>
    public static async Task<ServerEndpoints> AskAsync(string hostAndPort)
    {
        try
        {
            var named = new Uri("http://" + hostAndPort);
            var addresses = await Dns.GetHostAddressesAsync(named.DnsSafeHost).ConfigureAwait(false);
            var http = new IPEndPoint(addresses.MinBy(address => address.AddressFamily)!, named.Port);
            using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = AnswerPatience };
            var asking = client.GetFromJsonAsync<Dictionary<string, int>>($"http://{http}/endpoints");
            var ports = await asking.ConfigureAwait(false) ?? [];
            return new(http, new(http.Address, ports["world"]), new(http.Address, ports["rooms"]));
        }
        catch (Exception failure) when (failure is UriFormatException or SocketException or HttpRequestException
            or TaskCanceledException or JsonException or KeyNotFoundException or ArgumentOutOfRangeException)
        {
            throw new ServerStartException($"No server answers at {hostAndPort}: {failure.Message}", failure);
        }
    }

    internal string ToJson() => $$"""{"http":"{{Http}}","world":"{{World}}","rooms":"{{Rooms}}"}""";

    // The file is missing while a server starts, can vanish at any moment when one stops, and is closed to other users.
    static ServerEndpoints? Read(string file)
    {
        try
        {
            var named = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file))!;
            IPEndPoint Of(string name) => IPEndPoint.Parse(named[name]);
            return new(Of("http"), Of("world"), Of("rooms"));
        }
        catch (Exception failure) when (failure is FileNotFoundException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
