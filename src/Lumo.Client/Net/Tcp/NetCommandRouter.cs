using Com.Orvin.Protobuf.Common;
using Google.Protobuf;

namespace Lumo.App.Net.TCP;

/// <summary>Hands each envelope to the one command that is registered for its type. Main thread only.</summary>
public sealed class NetCommandRouter
{
    readonly Dictionary<LumoMsgType, BaseNetCommand> _commandIndexedByResponseCode = [];
    readonly Dictionary<LumoMsgType, MessageParser?> _parserDict = [];

    /// <summary>The last one registered for a type wins.</summary>
    public void Register(BaseNetCommand command) => _commandIndexedByResponseCode[command.GetResponseCode()] = command;

    /// <summary>Frees the command's type, whichever command holds it.</summary>
    public void Unregister(BaseNetCommand command) => _commandIndexedByResponseCode.Remove(command.GetResponseCode());

    /// <summary>
    /// An envelope that nobody handles is dropped; an unreadable payload reaches its command as "E_1".
    /// </summary>
    public void RouteMessage(LumoMsg lumoMsg)
    {
        if (!_commandIndexedByResponseCode.TryGetValue(lumoMsg.MsgType, out var command)) return;

        command.OnResponse(Parse(lumoMsg, command) ?? BaseNetCommand.Unreadable(), lumoMsg.AckId, lumoMsg.Seq);
    }

    IMessage? Parse(LumoMsg lumoMsg, BaseNetCommand command)
    {
        if (!_parserDict.TryGetValue(lumoMsg.MsgType, out var parser))
        {
            parser = command.GetResponseType().GetProperty(nameof(LumoMsg.Parser))?.GetValue(null) as MessageParser;
            _parserDict[lumoMsg.MsgType] = parser;
        }

        try
        {
            return parser?.ParseFrom(lumoMsg.Payload);
        }
        catch (InvalidProtocolBufferException e)
        {
            EngineLog.Warn($"The payload of {lumoMsg.MsgType} is unreadable: {e.Message}");
            return null;
        }
    }
}
