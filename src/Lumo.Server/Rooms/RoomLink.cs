using Lumo.Protocol.Rooms;
using Lumo.Server.Hosting;
using Microsoft.AspNetCore.Connections;

namespace Lumo.Server.Rooms;

/// <summary>One connection to the room service. Its client pings, so silence means that nobody is there.</summary>
internal sealed class RoomLink(Backend backend, ConnectionContext connection)
    : Link<Call, Told>(backend, connection, "the room service", Call.Parser, TimeSpan.FromSeconds(10))
{
    /// <summary>A fifth of a second: who hears later than that hears nothing of use.</summary>
    const int MaxWaitingSounds = 10;

    int _waitingSounds;

    /// <summary>The token with which the user is signed in.</summary>
    public string Session { get; private set; } = "";

    /// <summary>None before the greeting and after the end.</summary>
    public Guest? Guest { get; private set; }

    /// <summary>It has ended or been told to go, and can never greet again.</summary>
    public bool IsReleased { get; private set; }

    public void Admit(Hello hello)
    {
        Session = hello.Session;
        Guest = new Guest(hello.Line, hello.User, Tell);
        SignIn(Guest.Account);
    }

    public void Tell(Told told)
    {
        if (told.BodyCase == Told.BodyOneofCase.Sound) Interlocked.Increment(ref _waitingSounds);
        Send(told);
    }

    public void Release() => (Guest, IsReleased) = (null, true);

    protected override bool IsStale(Told told) =>
        told.BodyCase == Told.BodyOneofCase.Sound
        && Interlocked.Decrement(ref _waitingSounds) >= MaxWaitingSounds;
}
