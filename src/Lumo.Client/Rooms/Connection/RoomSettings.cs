using Lumo.Protocol.Rooms;

namespace Lumo.App.Net.Multiplayer;

/// <summary>Where the room service is, and who asks it.</summary>
public sealed class RoomSettings
{
    public required string Host { get; init; }

    public int Port { get; init; } = 5055;

    /// <summary>Only programs of the same one meet.</summary>
    public required string App { get; init; }

    /// <summary>The user's id.</summary>
    public required string User { get; init; }

    /// <summary>The same in every program.</summary>
    public required string Token { get; init; }

    /// <summary>With which the user is signed in.</summary>
    public required string Session { get; init; }

    internal Hello Greeting(Line line) => new()
    {
        Version = Protocol.RoomProtocol.Version, App = App, User = User, Token = Token, Session = Session, Line = line
    };
}
