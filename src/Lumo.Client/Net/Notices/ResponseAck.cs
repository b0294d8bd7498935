using Com.Orvin.Protobuf.Common;

namespace Lumo.App;

/// <summary>A reply on its way from the command to the module that waits for the number <see cref="ack"/>.</summary>
public class ResponseAck(ulong ack, BaseResp resp, object? data = null)
{
    public readonly ulong ack = ack;
    public readonly bool result = resp.Code == LumoNetCode.OK;
    public readonly string code = resp.Code, error = resp.Desc;
    public readonly object? data = data;
}
