namespace Lumo.Server.Rooms;

/// <summary>A call that changes nothing. It is answered with one of the codes of <see cref="RoomProtocol"/>.</summary>
internal sealed class RoomRefusal(int code, string reason) : Exception(reason)
{
    public int Code => code;

    /// <summary>No honest client goes so far.</summary>
    public bool EndsConnection { get; private init; }

    public static void Unless(bool allowed, int code, string reason)
    {
        if (!allowed) throw new RoomRefusal(code, reason);
    }

    public static void Unless(bool allowed, string reason) => Unless(allowed, RoomProtocol.Refused, reason);

    /// <summary>For limits: who breaks one loses the connection.</summary>
    public static void Demand(bool kept, string reason)
    {
        if (!kept) throw new RoomRefusal(RoomProtocol.Refused, reason) { EndsConnection = true };
    }
}
