using System.Globalization;
using Lumo.App.Net.Multiplayer;
using Lumo.Protocol;
using Lumo.Protocol.Rooms;
using Lumo.Server;

namespace Lumo.Client.Tests;

static class RoomPeers
{
    /// <summary>Has somebody called Nilo, who has just signed in, greet the room service.</summary>
    /// <returns>Their user id.</returns>
    public static async Task<long> GreetAsync(this RoomPeer peer, LumoServer server, string? avatar = null)
    {
        var (id, token) = server.Switches.SignIn("13800000002", "Nilo", avatar);
        await peer.GreetAsync(server, id, token, Line.Rooms);
        return id;
    }

    /// <summary>Connects the client as somebody who has just signed in.</summary>
    public static void ConnectAs(this RoomClient client, LumoServer server, string name)
    {
        var (id, token) = server.Switches.SignIn("13800000001", name);
        client.Connect(new()
        {
            Host = $"rooms.{server.Options.HostSuffix}", App = server.Options.RoomApp, Token = server.Options.RoomToken,
            User = $"{id}", Session = token
        });
    }

    public static async Task GreetAsync(this RoomPeer peer, LumoServer server, long id, string token, Line line)
    {
        var hello = new Hello
        {
            Version = RoomProtocol.Version, App = server.Options.RoomApp, Token = server.Options.RoomToken,
            User = id.ToString(CultureInfo.InvariantCulture), Session = token, Line = line
        };
        Assert.Equal(0, (await peer.AskAsync(new Call { Hello = hello }))!.Code);
    }
}
