using Lumo.App.Data;

namespace Lumo.App;

/// <summary>
/// One kind of request: starts its command and waits for the reply. Loading it sends the first request. It has no
/// time-out of its own, since the connection ends every request with a reply or with "C_101".
/// </summary>
/// <param name="requestMessageKey">The notice that starts the command.</param>
/// <param name="responseMessageKey">The notice that brings the reply; none when nobody waits for it.</param>
public abstract class NetWorkModule(string requestMessageKey, string? responseMessageKey = null) : BaseModule
{
    readonly Dictionary<ulong, TaskCompletionSource<ResponseAck?>> _requests = [];

    /// <summary>The number of the request just sent, until a wait takes it.</summary>
    ulong _waitACK;

    bool _sending;

    public bool hasResponse => responseMessageKey != null;

    /// <inheritdoc cref="_waitACK"/>
    protected ulong Sent => _waitACK;

    /// <summary>The first parameter is what the command sends.</summary>
    public virtual void SendRequest(params object?[]? parameters)
    {
        _requests.Remove(_waitACK);
        (this.parameters, _waitACK, _sending) = (parameters, 0, true);
        try
        {
            SendNotification(requestMessageKey, parameters is [var body, ..] ? body : null);
        }
        finally
        {
            _sending = false;
        }
    }

    /// <summary>The result of the request just sent; "-1" when none went out or the wait was stopped.</summary>
    public async Task<ResultWithCodeAndData<object>> WaitResponse()
    {
        var seq = _waitACK;
        _waitACK = 0;
        if (_requests.TryGetValue(seq, out var request))
        {
            var reply = await request.Task;
            SendNotification(LumoNotification.UN_REGISTER_REQUEST, seq);
            if (reply != null)
            {
                return new() { success = reply.result, code = reply.code, data = reply.data, error = reply.error };
            }
        }

        var result = new ResultWithCodeAndData<object>();
        result.InitNetResult();
        result.success = !hasResponse;
        return result;
    }

    public void StopAllRequest()
    {
        var stopped = _requests.Values.ToList();
        _requests.Clear();
        stopped.ForEach(request => request.TrySetResult(null));
    }

    /// <summary>Every module hears every number, and keeps only those that it is going to wait for.</summary>
    [ReceiveNoti(LumoNotification.REGISTER_REQUEST)]
    protected void RegisterRequest(ulong seq)
    {
        if (_sending && hasResponse && seq != 0 && _requests.TryAdd(seq, new())) _waitACK = seq;
    }

    [ReceiveNoti(LumoNotification.UN_REGISTER_REQUEST)]
    protected void UnRegisterResponse(ulong seq) => _requests.Remove(seq);

    /// <summary>Runs where the reply comes in; who waits for it goes on a frame later.</summary>
    protected virtual void OnResponse(ResponseAck reply) => _requests.GetValueOrDefault(reply.ack)?.TrySetResult(reply);

    protected override void OnLoad()
    {
        if (responseMessageKey != null) RegisterNotification(responseMessageKey, ((Delegate)OnResponse).Method);
        SendRequest(parameters);
    }

    protected override void OnUnload() => StopAllRequest();
}
