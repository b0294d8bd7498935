using Com.Orvin.Protobuf.Common;
using Google.Protobuf;
using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>
/// Sends the body of its notice and posts the reply. Whatever goes wrong on the way, a reply is posted: by the time
/// it is handled here, the request's time-out is gone.
/// </summary>
/// <param name="replyNotice">None drops the replies.</param>
public abstract class RequestCommand<TRequest, TReply>(string? replyNotice) : BaseNetCommand
    where TRequest : class, IMessage
    where TReply : class, IMessage, new()
{
    /// <summary>Any other body than a <typeparamref name="TRequest"/> sends the empty message.</summary>
    public override void Execute(Notification notification) => AddRequest(notification.Body as TRequest);

    public override void OnResponse(IMessage response, ulong ack, ulong seq)
    {
        if (replyNotice == null) return;

        var result = ResultOf(response);
        if (result == null)
        {
            EngineLog.Warn($"{GetResponseCode()} came without a result.");
            response = result = Unreadable();
        }

        try
        {
            Deliver(response as TReply ?? Wrap(result), result, ack);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
            SendNotification(replyNotice, new ResponseAck(ack, Unreadable()));
        }
    }

    /// <summary>Posts the reply notice. The data is the reply, unless that is no more than the result.</summary>
    protected virtual void Deliver(TReply reply, BaseResp result, ulong ack) =>
        Post(ack, result, reply is BaseResp ? null : reply);

    protected void Post(ulong ack, BaseResp result, object? data) =>
        SendNotification(replyNotice!, new ResponseAck(ack, result, data));

    static BaseResp? ResultOf(IMessage response) =>
        (response as BaseResp ?? ResultField(response).GetValue(response)) is BaseResp { Code: not "" } result
            ? result
            : null;

    static TReply Wrap(BaseResp failure)
    {
        var reply = new TReply();
        ResultField(reply).SetValue(reply, failure);
        return reply;
    }

    static Google.Protobuf.Reflection.IFieldAccessor ResultField(IMessage reply) =>
        reply.Descriptor.Fields[TemplateResp.RespFieldNumber].Accessor;
}
