using Lumo.Server.World;
using Microsoft.AspNetCore.Connections;

namespace Lumo.Server.Http;

/// <summary>
/// Answers the value that the route's <see cref="ReplyKind"/> writes, or throws a <see cref="Refusal"/>.
/// </summary>
internal delegate object? Handler(Call call);

/// <summary>Who serves what. Areas fill it at the start; afterwards it is only read.</summary>
internal sealed class RouteTable
{
    readonly Dictionary<(string Method, string Path), (Route Route, Handler? Handler)> _routes =
        ApiPaths.All.ToDictionary(route => (route.Method, route.Path), route => (route, (Handler?)null));

    /// <summary>
    /// Hosts beside the application server, by their name without the suffix. They read and write the exchange
    /// themselves.
    /// </summary>
    public Dictionary<string, Func<Call, Task>> Sites { get; } = [];

    /// <summary>What <c>/dev/do</c> and <see cref="Switches.Do"/> can do, given the value that came along.</summary>
    public Dictionary<string, Action<string>> Actions { get; } = [];

    /// <summary>The requests of the world socket.</summary>
    public WorldRoutes World { get; } = new();

    /// <summary>Serves one connection to its end. The connection is aborted when the server stops.</summary>
    public ConnectionDelegate? WorldSocket { get; set; }

    /// <inheritdoc cref="WorldSocket"/>
    public ConnectionDelegate? RoomSocket { get; set; }

    /// <summary>A handler may also answer a <c>Task&lt;object?&gt;</c>, which is awaited.</summary>
    public void Get(string path, Handler handler) => Serve("GET", path, handler);

    /// <inheritdoc cref="Get"/>
    public void Post(string path, Handler handler) => Serve("POST", path, handler);

    /// <summary>For routes of kind <see cref="ReplyKind.Status"/>.</summary>
    public void Command(string path, Action<Call> command) => Post(path, call =>
    {
        command(call);
        return null;
    });

    public void Serve(string method, string path, Handler handler)
    {
        if (!_routes.TryGetValue((method, path), out var known))
        {
            throw new ArgumentException($"{method} {path} is not in {nameof(ApiPaths)}.");
        }
        if (known.Handler != null) throw new ArgumentException($"{method} {path} is served twice.");
        _routes[(method, path)] = (known.Route, handler);
    }

    /// <summary>For a path that the client's operations do not use.</summary>
    public void Add(Route route, Handler handler) => _routes.Add((route.Method, route.Path), (route, handler));

    /// <summary>A name that nobody serves falls to the host above it.</summary>
    public Func<Call, Task>? FindSite(string site) =>
        Sites.GetValueOrDefault(site) ?? Sites.GetValueOrDefault(site[(site.IndexOf('.') + 1)..]);

    public (Route? Route, Handler? Handler) Find(string method, string path) =>
        _routes.GetValueOrDefault((method, path));
}
