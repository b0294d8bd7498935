using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Google.Protobuf.Reflection;
using Lumo.App.Produce;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Somebody on the square says everything that one can say, with any content. The backend passes on what it believes,
/// and the program of the user, who sits there, shows it.
/// </summary>
sealed class PeopleFuzz : IDisposable
{
    const int Batch = 25;

    static readonly MessageDescriptor[] Kinds =
    [
        MoveReq.Descriptor, PlayerPoseReq.Descriptor, FaceCaptureReq.Descriptor, UserConfigReq.Descriptor,
        ClickActionReq.Descriptor, ActionStatusPushResp.Descriptor, PayForActionReq.Descriptor,
        StateSyncActionReq.Descriptor, LeaveActionReq.Descriptor, ElementInteractReq.Descriptor,
        UpdateElementViewStatusReq.Descriptor, ImSendMsgReq.Descriptor, ImMsgInputStatusReq.Descriptor,
        InvitationReq.Descriptor, AcceptInvitationReq.Descriptor, CreationInvitationReq.Descriptor,
        ReplyCreationInvitationReq.Descriptor, InvitationFriendListReq.Descriptor, GetMapInfoReq.Descriptor,
        GetUserWorldInfoReq.Descriptor, EnterMapReq.Descriptor,
    ];

    readonly PlazaBench _plaza;
    readonly Stranger _eve, _witness;

    /// <summary>All are there when it returns.</summary>
    public PeopleFuzz(PlazaBench plaza)
    {
        _plaza = plaza;
        plaza.Driver.Run("use bench_sea 1\nat bench_sea");
        (_eve, _witness) = (plaza.Invite(), plaza.Invite());
        Settle();
    }

    static WorldManager World => WorldManager.Instance;

    /// <param name="count">Of each kind.</param>
    public void Feed(Random random, int count)
    {
        var (seat, place) = (World.GetPlayer((ulong)_plaza.UserId)!.ElementAndSeat!, PlaceOf(_witness));
        var inventor = new Inventor(random, () => random.Next(5) switch
        {
            0 => (ulong)random.Pick(_plaza.UserId, _witness.Id, _eve.Id),
            1 => (ulong)random.Next(99, 116),
            2 => 500_001 + (ulong)random.Next(60),
            3 => Stranger.Plaza,
            _ => (ulong)random.NextInt64(),
        });
        for (var sent = 0; sent < count; sent += Batch)
        {
            foreach (var kind in Kinds)
            {
                var type = Enum.Parse<LumoMsgType>(kind.Name, ignoreCase: true);
                for (var i = 0; i < Batch; i++) _eve.Client.Send(type, inventor.Invent(kind));
            }

            PlazaBench.Finish(_eve.Client.BeatAsync());
            _eve.Client.Forget();
            _witness.Client.Forget();
        }

        PlazaBench.Finish(_eve.Client.ResultAsync(LumoMsgType.ExitWorldReq));
        Settle();
        if (!World.GetPlayer((ulong)_plaza.UserId)!.ElementAndSeat!.SequenceEqual(seat) || PlaceOf(_witness) != place)
            throw new InvalidOperationException("Somebody has moved others.");
    }

    public void Dispose()
    {
        _witness.Dispose();
        _eve.Dispose();
        _plaza.Dispose();
    }

    static void Settle()
    {
        List<string> faults = [];
        for (var tries = 60; tries > 0; tries--)
        {
            Loop.StepUntil(static () => false, 0.5);
            faults = PlazaBench.Finish(WorldTruth.Faults());
            if (faults.Count == 0) return;
        }

        throw new InvalidOperationException(string.Join("; ", faults));
    }

    static Vector3 PlaceOf(Stranger stranger) =>
        World.GetPlayer((ulong)stranger.Id)!.playerInfo.Location is [var x, var y, var z] ? new(x, y, z) : default;
}
