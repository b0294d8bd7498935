using Com.Orvin.Protobuf.Common;

namespace Lumo.App.Net.TCP;

/// <summary>Ties a command to the protocol.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ProtoDeserializationAttribute(Type payload, LumoMsgType sends, LumoMsgType handles) : Attribute
{
    /// <summary>The message class of what the command handles.</summary>
    public Type DeserializationType => payload;

    /// <summary>What it sends; <see cref="LumoMsgType.None"/> for nothing.</summary>
    public LumoMsgType RequestCode => sends;

    /// <summary>The reply or push that is routed to it.</summary>
    public LumoMsgType ResponseCode => handles;
}
