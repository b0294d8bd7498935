using System.Globalization;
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
