using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.NativeServices;

namespace Lumo;

// Maps and their elements.
public partial class LumoNetworkManager
{
    /// <summary>Waits up to five seconds for a sign-in that is under way. None after a failure.</summary>
    public async Task<GetMapInfoProxy.MapData?> GetMapInfo(GetMapInfoReq? requestMap)
    {
        if (requestMap == null) return null;

        var reply = await SendRequest<GetMapInfoModule>(requestMap);
        LogReply(reply, $"SendRequest (GetMapInfo -> GetMapInfoModule): [{reply.code}, {reply.error}]");
        return SucceededOrToast(reply) ? reply.data as GetMapInfoProxy.MapData : null;
    }

    /// <summary>On true the world model holds the new map's state.</summary>
    public async Task<bool> EnterMap(EnterMapReq request)
    {
        var reply = await SendRequest<EnterWorldModule>(request);
        LogReply(reply, $"SendRequest (EnterMap -> EnterWorldModule): [{reply.code}, {reply.error}]");
        return SucceededOrToast(reply);
    }

    public async Task<bool> ExitWorld()
    {
        var reply = await SendRequest<ExitWorldModule>();
        LogReply(reply, $"SendRequest (ExitWorld -> ExitWorldModule): [{reply.code}, {reply.error}]");
        return reply.success;
    }

    /// <summary>The map in which the server holds the user's place; none when it holds none.</summary>
    public async Task<GetMapInfoProxy.MapData?> GetReconnectData() =>
        await GetHeldPlace(rebuild: false) is { } place ? new(place.MapInfo, [.. place.MapElement]) : null;

    /// <summary>Brings the world model up to date after a reconnection.</summary>
    public async Task<bool> RebuildWorld() => await GetHeldPlace(rebuild: true) != null;

    /// <summary>False without a word while no map is loaded.</summary>
    public async Task<bool> InteractMapElement(ulong elementId, uint seatId, UserElementStatus status)
    {
        if (WorldManager.Instance.MapId == 0) return false;

        var reply = await SendRequest<ElementInteractModule>(new ElementInteractReq
        {
            MapId = WorldManager.Instance.MapId,
            ElementId = elementId,
            SeatId = seatId,
            Status = status,
        });
        Trace(reply, "InteractMapElement >> ElementInteractModule "
            + $"[{reply.code}, {reply.error}, elementId>>{elementId}*{status}]");
        return SucceededOrToast(reply);
    }

    public Task<bool> InteractChatPoint(ulong elementId, uint seatId, UserElementStatus status) =>
        InteractMapElement(elementId, seatId, status);

    public Task<bool> InteractCollectionPoint(ulong elementId, uint seatId, UserElementStatus status) =>
        InteractMapElement(elementId, seatId, status);

    public Task<bool> InteractFacility(ulong elementId, uint seatId, UserElementStatus status) =>
        InteractMapElement(elementId, seatId, status);

    public Task<bool> InteractCable(ulong elementId, uint seatId, UserElementStatus status) =>
        InteractMapElement(elementId, seatId, status);

    public Task<bool> InteractDoor(ulong elementId, uint seatId, UserElementStatus status) =>
        InteractMapElement(elementId, seatId, status);

    public Task<bool> InteractPortal(ulong elementId) => InteractMapElement(elementId, 0, UserElementStatus.Use);

    public async Task<bool> InteractMatchArea(ulong elementId, UserElementStatus status)
    {
        if (!await InteractMapElement(elementId, 0, status)) return false;

        WorldManager.Instance.RegisterMatchArea(elementId, status);
        return true;
    }

    public async Task<bool> InteractNormalElement(ulong elementId, uint seatId, UserElementStatus status)
    {
        EngineLog.Info("发送交互");
        if (!await InteractMapElement(elementId, seatId, status)) return false;

        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.WORLD_NORMANELEMENT_INTERACTION, "element_id", () => $"{elementId}");
        return true;
    }

    /// <summary>The server has no interest in who stands at a spawn point, so nothing is sent.</summary>
    public void InteractBornArea(ulong elementId, UserElementStatus status)
    {
    }

    public async Task<bool> UpdateCableStatus(ulong elementId, ElementViewStatus status)
    {
        if (WorldManager.Instance.MapId == 0) return false;

        var reply = await SendRequest<UpdateElementViewStatusModule>(
            new UpdateElementViewStatusReq { ElementId = elementId, Status = status });
        LogReply(reply, "SendRequest (UpdateCableStatus -> UpdateElementViewStatusModule)",
            $"[{reply.code}, {reply.error}, elementId -> {elementId}*{status}]");
        return reply.success;
    }

    static void LogReply(ResultWithCodeAndData<object> reply, string title, string message = "") =>
        DebugTool.Log(reply.success ? DebugTool.Format.success : DebugTool.Format.warning, title, message);

    static bool SucceededOrToast(ResultWithCodeAndData<object> reply)
    {
        if (!reply.success) UIDialogManager.Instance.Toast(reply.error);
        return reply.success;
    }

    void Trace(ResultWithCodeAndData<object> reply, string text) =>
        DebugTool.D(text, this, reply.success ? DebugTool.Type.Success : DebugTool.Type.Error);

    async Task<GetUserWorldInfoResp?> GetHeldPlace(bool rebuild)
    {
        var reply = await SendRequest<GetUserWorldInfoModule>(
            new GetUserWorldInfoReq { SourceType = GetUserWorldInfoSourceType.Disconnect }, rebuild);
        return reply.success ? reply.data as GetUserWorldInfoResp : null;
    }
}
