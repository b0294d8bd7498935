using System.Net.Sockets;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Google.Protobuf;
using Lumo.Protocol;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>An ordinary person who stands on the square, talks, reads, likes, publishes and makes friends.</summary>
sealed class Bystander : IDisposable
{
    const int LineBytesPerSecond = 5_000_000;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10);
    public static readonly Lazy<byte[]> Photo = new(() => Media.Make("jpg", "-f lavfi -i testsrc2=s=1080x1620 -frames:v 1"));
    static readonly Lazy<byte[]> Film = new(() => Media.Make("mp4", "-f lavfi -i testsrc=d=3:s=480x800 -pix_fmt yuv420p"));

    readonly ScriptedClient _world;
    readonly RoomPeer _rooms;
    readonly Task _listening;

    Bystander(AttackedBackend backend, ScriptedClient world, RoomPeer rooms, Task listening, long post)
    {
        (_world, _rooms, _listening) = (world, rooms, listening);
        var (me, said, taken, filmed, met) = (backend.Ordinary, 0, 0, 0, 0);
        Habits =
        [
            new("heartbeat", 0.1, async () => await world.BeatAsync()),
            new("ping of a room", 0.1, async () => await rooms.AskAsync(new() { Ping = 1 })),
            new("line that is said", 1, () => DoAsync(world, LumoMsgType.ImSendMsgReq, new ImSendMsgReq { Content = $"{++said}" })),
            new("feed", 0.3, () => me.GetAsync("/stream/recommend/list?pageNo=1")),
            new("like", 0.3, async () =>
            {
                await me.PostAsync("/stream/star", ("streamId", post));
                await me.PostAsync("/stream/star/cancel", ("streamId", post));
            }),
            new("photo, until it can be saved", 3, async () =>
                await me.SaveAsync(await me.PublishAsync(await me.UploadAsync([.. Photo.Value, (byte)++taken])))),
            new("film, until it can be saved", 3, async () =>
            {
                var film = await me.UploadAsync([.. Film.Value, 0, 0, 0, 9, .. "free"u8, (byte)++filmed], isFilm: true);
                await me.SaveAsync(await me.PublishAsync(film, isFilm: true, cover: await me.UploadAsync(Photo.Value)));
            }),
            new("friend who says yes", 2, async () =>
            {
                var friend = backend.FriendlyResidents[met++];
                await me.PostAsync("/friend/apply", ("targetUserId", friend));
                FriendStatusChangedPushReq news;
                do news = await world.PushAsync<FriendStatusChangedPushReq>(LumoMsgType.FriendStatusChangedPushReq);
                while (news.UserId != friend);
            }),
        ];
    }

    public Habit[] Habits { get; }

    /// <summary>Also somebody beside them, whose line carries 5 MB a second.</summary>
    public bool IsCutOff => !_world.IsOpen || _listening.IsCompleted;

    public static async Task<Bystander> ArriveAsync(AttackedBackend backend)
    {
        var world = await backend.Ordinary.ConnectAsync();
        await EnterAsync(world);
        var post = await backend.Listener.PublishAsync(await backend.Listener.UploadAsync(Photo.Value));
        return new(backend, world, await backend.Ordinary.GreetAsync(), ListenAsync(backend.Listener), post);
    }

    /// <summary>Comes to the square.</summary>
    public static async Task EnterAsync(ScriptedClient world)
    {
        await world.ResultAsync(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = Stranger.Plaza });
        await world.ResultAsync(LumoMsgType.PlayerPoseReq, new PlayerPoseReq());
    }

    public void Dispose()
    {
        _world.Dispose();
        _rooms.Dispose();
    }

    /// <exception cref="IOException">It was refused.</exception>
    public static async Task DoAsync(ScriptedClient world, LumoMsgType type, IMessage request)
    {
        var result = await world.ResultAsync(type, request);
        if (result.Code != "0") throw new IOException($"{result}");
    }

    /// <summary>Ends when the connection does.</summary>
    static async Task ListenAsync(Account listener)
    {
        var socket = new TcpClient { ReceiveBufferSize = 64 << 10 };
        await socket.ConnectAsync(listener.Server.World);
        var stream = socket.GetStream();
        stream.WriteFrame(new LumoMsg { MsgType = LumoMsgType.LoginReq, Payload = listener.SignIn.ToByteString() });
        stream.WriteFrame(new LumoMsg
        {
            MsgType = LumoMsgType.EnterMapReq, Payload = new EnterMapReq { MapId = Stranger.Plaza }.ToByteString(),
        });
        stream.WriteFrame(new LumoMsg { MsgType = LumoMsgType.PlayerPoseReq });
        var moment = new byte[(int)(LineBytesPerSecond * Moment.TotalSeconds)];
        try
        {
            while (await stream.ReadAsync(moment) > 0) await Task.Delay(Moment);
        }
        catch (IOException)
        {
            // Cut off.
        }
    }
}
