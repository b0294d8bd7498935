/*
 * Gives world tests a person who acts: requests go out through the scripted client, and pushes are
 * waited for by kind. Ask, Send and Hears derive the message type from the protobuf class, so a
 * caller names the message alone. Use, Click, Report and Move build requests with defaults and
 * pass them to Ask, while both forms of Sees filter what Hears brings. Enter comes before requests
 * that need a place in a map.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Google.Protobuf;
using Lumo.Testing;

namespace Lumo.Server.Tests.World;

/// <summary>A person with a client in the world.</summary>
internal sealed record Walker(ScriptedClient Client, User User, string Name)
{
    public ulong Id => (ulong)User.Id;

    /// <summary>
    /// Fails the test unless the map is entered with code "0". The result of the idle pose that
    /// follows is not checked.
    /// </summary>
    public async Task<UserWorldInfo> Enter(ulong map, ulong portal = 0)
    {
        var reply = await Ask<EnterMapResp>(new EnterMapReq { MapId = map, PortalId = (long)portal });
        Assert.Equal("0", reply.Resp.Code);
        await Ask(new PlayerPoseReq { PostList = { new PlayerPose { PoseType = PoseType.Idle, PoseId = 2 } } });
        return reply.UserWorldInfo;
    }

    /// <summary>The code of the result.</summary>
    public async Task<string> Ask(IMessage request) => (await Client.ResultAsync(TypeOf(request), request)).Code;

    /// <summary>Without waiting for the answer.</summary>
    public void Send(IMessage request) => Client.Send(TypeOf(request), request);

    public Task<T> Ask<T>(IMessage request) where T : IMessage<T>, new() =>
        Client.AskAsync<T>(TypeOf(request), request);

    public Task<string> Use(ulong element, uint seat = 1, ulong map = WorldTest.Plaza,
        UserElementStatus status = UserElementStatus.Use) =>
        Ask(new ElementInteractReq { MapId = map, ElementId = element, SeatId = seat, Status = status });

    /// <summary>The next news of an element.</summary>
    public async Task<RoomElementInfo> Sees(ulong element)
    {
        // News of other elements is passed over, so the loop relies on Hears giving a later push
        // at every call.
        while (true)
        {
            var news = await Hears<RoomElementInfoChangePushReq>();
            if (news.RoomElementInfo.FirstOrDefault(info => info.Id == element) is { } info) return info;
        }
    }

    public Task<ClickActionResp> Click(ulong motion, Walker? with = null, bool repeat = false,
        ActionClickStatus status = ActionClickStatus.Begin) =>
        Ask<ClickActionResp>(new ClickActionReq
        {
            ActionId = motion,
            DestId = with?.Id ?? 0,
            IsRepeated = repeat,
            ClickStatus = status,
        });

    public Task<string> Report(ulong action, ActionStatus status, ActionResultEnum result = ActionResultEnum.On) =>
        Ask(new ActionStatusPushResp { EventId = action, Status = status, Result = result });

    /// <summary>The next news of an action that tells this.</summary>
    public async Task<ActionStatusPushReq> Sees(ActionStatus status, ulong? action = null)
    {
        while (true)
        {
            var news = await Hears<ActionStatusPushReq>();
            // Without an action the event's id is compared with itself, so whichever event has the
            // status matches.
            if (news.Status == status && (action ?? news.EventId) == news.EventId) return news;
        }
    }

    public Task<string> Move(float x, float z, MoveStatus status = MoveStatus.Moving, ulong map = WorldTest.Plaza) =>
        Ask(new MoveReq
        {
            MapId = map,
            Location = { x, 0, z },
            Angle = { 0, 90, 0 },
            MoveStatus = status,
        });

    /// <summary>The next push of this kind.</summary>
    public Task<T> Hears<T>() where T : IMessage<T>, new() => Client.PushAsync<T>(TypeOf(new T()));

    /// <summary>What has come of this type in all, once the server has nothing more to send.</summary>
    public async Task<int> Count<T>() where T : IMessage<T>, new()
    {
        // The count covers the client's whole life, so pushes that Hears has given out already are
        // in it too.
        await Client.BeatAsync();
        var type = TypeOf(new T());
        return Client.Received.Count(message => message.MsgType == type);
    }

    /// <summary>
    /// EnterMapReq gives LumoMsgType.EnterMapReq. A message whose name is no member of the enum
    /// throws an ArgumentException.
    /// </summary>
    static LumoMsgType TypeOf(IMessage message) => Enum.Parse<LumoMsgType>(message.Descriptor.Name, ignoreCase: true);
}
