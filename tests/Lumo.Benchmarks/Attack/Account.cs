using System.Net.Http.Headers;
using System.Text.Json.Nodes;
using Com.Orvin.Protobuf.Common;
using Lumo.Protocol;
using Lumo.Protocol.Rooms;
using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>Somebody who is signed in, and sends whatever they like.</summary>
sealed class Account(ServerEndpoints server, long id, string token)
{
    static readonly HttpClient Http = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromMinutes(5) };

    public ServerEndpoints Server => server;

    public long Id => id;

    public LoginReq SignIn => new() { Token = token };

    /// <exception cref="HttpRequestException">It was refused.</exception>
    public Task<string> PostAsync(string path, params (string Name, object Value)[] fields) => SendAsync("POST", "api", path,
        new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, $"{field.Value}"))));

    /// <inheritdoc cref="PostAsync"/>
    public Task<string> GetAsync(string path, string site = "api") => SendAsync("GET", site, path);

    /// <summary>Answers the key under which the picture or film lies.</summary>
    public async Task<string> UploadAsync(byte[] file, bool isFilm = false)
    {
        var name = $"stream/{Guid.NewGuid():N}.{(isFilm ? "mp4" : "jpg")}";
        await StoreAsync("PUT", name, file, await AskToStoreAsync(), isFilm);
        return name;
    }

    /// <summary>The keys to the store.</summary>
    public async Task<(string, string)[]> AskToStoreAsync()
    {
        var key = JsonNode.Parse(await GetAsync("/oss/token"))!;
        return [("lumo-key", $"{key["accessKeyId"]}"), ("lumo-secret", $"{key["accessKeySecret"]}"),
            ("lumo-session", $"{key["securityToken"]}")];
    }

    public Task<string> StoreAsync(string method, string name, byte[] bytes, (string, string)[] leave, bool isFilm = false) =>
        SendAsync(method, $"lumo-{(isFilm ? "video" : "image")}-001.store", "/" + name, new ByteArrayContent(bytes), leave);

    /// <summary>Publishes an upload and answers the post's number.</summary>
    /// <param name="cover">An upload, which the program sends with each film. Without one, the backend has to make it.</param>
    public async Task<long> PublishAsync(
        string key, bool isFilm = false, string topics = "", string? cover = null, string word = "") => long.Parse(
        await PostAsync("/stream/send", ("type", isFilm ? 2 : 1), ("stream", AddressOf(key, isFilm)),
            ("thumbnail", cover == null ? "without thumbnail" : AddressOf(cover)), ("visible", 0), ("topicList", topics),
            ("word", word)));

    /// <summary>Has a copy to keep made of a post, however long it takes.</summary>
    public async Task SaveAsync(long post)
    {
        while (true)
        {
            try
            {
                await PostAsync("/stream/watermark/add", ("streamId", post));
                return;
            }
            catch (HttpRequestException refusal) when (refusal.Message.Contains("still being prepared"))
            {
                // Again, then.
            }
        }
    }

    /// <summary>On the world socket, in no map.</summary>
    public Task<ScriptedClient> ConnectAsync() => ScriptedClient.JoinAsync(server.World, token);

    /// <summary>On the room service, in no room.</summary>
    public async Task<RoomPeer> GreetAsync()
    {
        var options = new ServerOptions { DataFolder = "" };
        var peer = new RoomPeer(server.Rooms);
        await peer.AskAsync(new()
        {
            Hello = new()
            {
                Version = RoomProtocol.Version, App = options.RoomApp, Token = options.RoomToken, User = $"{id}", Session = token,
            },
        });
        return peer;
    }

    static string AddressOf(string key, bool isFilm = false) => $"https://{(isFilm ? "vid" : "img")}.lumo.test/{key}";

    async Task<string> SendAsync(string method, string site, string path, HttpContent? body = null,
        params (string, string)[] headers)
    {
        using var request = new HttpRequestMessage(new(method), $"http://{server.Http}{path}") { Content = body };
        request.Headers.Host = $"{site}.lumo.test";
        foreach (var (name, value) in headers.Append(("user-token", token)).Append(("lumo-app-channel", "20000")))
            request.Headers.Add(name, value);
        using var reply = await Http.SendAsync(request);
        var text = await reply.Content.ReadAsStringAsync();
        var isDone = reply.IsSuccessStatusCode && (!text.StartsWith("{\"code\"") || text.StartsWith("{\"code\":\"0\""));
        return isDone ? text : throw new HttpRequestException($"{path}: {(int)reply.StatusCode} {Reason(reply.Headers) ?? text}");
    }

    static string? Reason(HttpResponseHeaders headers) => (string[])["lumo-msg", "lumo-storage-error"] is var names
        && names.FirstOrDefault(headers.Contains) is { } name ? Uri.UnescapeDataString(headers.GetValues(name).First()) : null;
}
