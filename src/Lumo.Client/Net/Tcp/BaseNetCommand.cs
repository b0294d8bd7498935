using System.Reflection;
using Com.Orvin.Protobuf.Common;
using Google.Protobuf;

namespace Lumo.App.Net.TCP;

/// <summary>
/// A command that speaks to the world server. Its class carries <see cref="ProtoDeserializationAttribute"/>.
/// </summary>
public abstract class BaseNetCommand : BaseCommand
{
    ProtoDeserializationAttribute? _protoDesc;

    public ProtoDeserializationAttribute GetProtoDesc() =>
        _protoDesc ??= GetType().GetCustomAttribute<ProtoDeserializationAttribute>() ?? throw new
            InvalidOperationException($"Command :{GetType().Name} doesn't bind a attribute ProtoDeserialization.");

    public Type GetResponseType() => GetProtoDesc().DeserializationType;

    public LumoMsgType GetResponseCode() => GetProtoDesc().ResponseCode;

    public LumoMsgType GetRequestCode() => GetProtoDesc().RequestCode;

    public override void OnRegistered() => App?.Player.Router.Register(this);

    public override void OnRemove() => App?.Player.Router.Unregister(this);

    /// <summary>Sends a request and announces its number with the notice "registerReq".</summary>
    public virtual void AddRequest(IMessage? message) => Send(GetRequestCode(), message, 0, awaitsReply: true);

    /// <summary>
    /// Answers the push numbered <paramref name="ack"/>; with <paramref name="sendReq"/> as a request.
    /// </summary>
    public virtual void AddAck(IMessage? message, ulong ack, LumoMsgType msgType, bool sendReq = false) =>
        Send(msgType, message, ack, sendReq);

    /// <param name="response">The payload, or a <see cref="BaseResp"/> for a failure on this side.</param>
    /// <param name="ack">The number of the request that is answered.</param>
    /// <param name="seq">The envelope's own number; 0 when there was none.</param>
    public virtual void OnResponse(IMessage response, ulong ack, ulong seq)
    {
    }

    internal static BaseResp Unreadable() =>
        new() { Code = LumoNetCode.SerializeFailed, Desc = LumoNetError.SerializeFailed };

    void Send(LumoMsgType type, IMessage? message, ulong ack, bool awaitsReply)
    {
        if (App?.Player.Socket is not { } connection) return;

        var seq = (ulong)DateTime.Now.Ticks;
        if (awaitsReply && !connection.AddRequest(this, ref seq)) return;

        var payload = message?.ToByteString() ?? ByteString.Empty;
        connection.Write(new LumoMsg { Seq = seq, MsgType = type, Payload = payload, AckId = ack });
        if (awaitsReply) SendNotification(LumoNotification.REGISTER_REQUEST, seq);
    }
}
