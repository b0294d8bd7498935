using Com.Orvin.Protobuf.Common;
using Timer = Utilities.Timer;

namespace Lumo.App.Net.TCP;

/// <summary>A request that waits for its reply, with its timer. Main thread only.</summary>
public sealed class BaseNet
{
    readonly Action _onTimeOut;

    public BaseNet(Action<ulong> timeOutCall, ulong seq, float timeOut, LumoMsgType replyType)
    {
        ReplyType = replyType;
        _onTimeOut = () => timeOutCall(seq);
        Timer.AddCallback(_onTimeOut, timeOut, callOnce: true);
    }

    public LumoMsgType ReplyType { get; }

    /// <summary>The reply has come.</summary>
    public void Finish() => Timer.RemoveCallback(_onTimeOut);
}
