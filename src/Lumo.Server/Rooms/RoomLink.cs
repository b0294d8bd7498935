using Lumo.Protocol.Rooms;
using Lumo.Server.Hosting;
using Microsoft.AspNetCore.Connections;

namespace Lumo.Server.Rooms;

/// <summary>One connection to the room service. Its client pings, so silence means that nobody is there.</summary>
internal sealed class RoomLink(Backend backend, ConnectionContext connection)
    : Link<Call, Told>(backend, connection, Call.Parser, TimeSpan.FromSeconds(10))
{
    /// <summary>A fifth of a second: who hears later than that hears nothing of use.</summary>
    const int MaxWaitingSounds = 10;

    /// <summary>
    /// Each member's line has to carry what all others send. An avatar and a room's worth of news fit at once; films of
    /// faces take a tenth of this.
    /// </summary>
    const int MostBytesAtOnce = 2 << 20, BytesPerSecond = 512 << 10;

    readonly Allowance _bytes = new(backend.Options.Clock, MostBytesAtOnce, BytesPerSecond);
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
    }

    /// <summary>False when the client sends more than others could receive.</summary>
    public bool TakeBytes(Call call) => _bytes.Take(call.CalculateSize());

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
