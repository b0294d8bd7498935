using Com.Orvin.Protobuf.Common;

namespace Lumo.App.Net.TCP;

// The requests that wait for a reply. Whoever takes an entry out of the table ends it: the reply, on the receive
// thread, or the time-out, on the main thread. So a request is never ended twice.
public sealed partial class SocketConnection
{
    /// <summary>Seconds of frame time.</summary>
    public const float RequestTimeOut = 15;

    const int MostRepeats = 10;

    readonly Dictionary<ulong, BaseNet> _seqs = [];
    int _requestRepeatCount;

    /// <summary>Makes a free number of <paramref name="seq"/>. On false the command has been told "C_100".</summary>
    public bool AddRequest(BaseNetCommand command, ref ulong seq)
    {
        if (Register(command, ref seq)) return true;

        DebugTool.Log(DebugTool.Format.error, "Send request failed", $"lumoMsg.Seq is already exist! seq is {seq}");
        command.OnResponse(new BaseResp { Code = LumoNetCode.ExistSeq, Desc = LumoNetError.ExistSeq }, seq, 0);
        return false;
    }

    /// <summary>
    /// From any thread: takes out the request that the envelope answers, if any. A reply of another type would not
    /// reach the command that waits, so it leaves the time-out running.
    /// </summary>
    public BaseNet? CheckResponseSeq(ulong ack, LumoMsgType type)
    {
        if (ack == 0) return null;

        lock (_seqs)
        {
            return _seqs.TryGetValue(ack, out var request) && request.ReplyType == type && _seqs.Remove(ack)
                ? request
                : null;
        }
    }

    bool Register(BaseNetCommand command, ref ulong seq)
    {
        lock (_seqs)
        {
            while (true)
            {
                // Two more digits tell apart the requests of one tick of the clock.
                seq = unchecked(seq * 100 + (ulong)_requestRepeatCount);
                if (!_seqs.ContainsKey(seq)) break;
                if (_requestRepeatCount == MostRepeats) return false;
                _requestRepeatCount++;
            }

            _requestRepeatCount = 0;
            _seqs[seq] = new BaseNet(late => TimeOut(command, late), seq, RequestTimeOut, command.GetResponseCode());
            return true;
        }
    }

    void TimeOut(BaseNetCommand command, ulong seq)
    {
        // After a sign-out nobody waits any more.
        if (CheckResponseSeq(seq, command.GetResponseCode()) == null || _player.Socket == null) return;

        command.OnResponse(new BaseResp { Code = LumoNetCode.TimeOut, Desc = LumoNetError.TimeOut }, seq, 0);
    }
}
