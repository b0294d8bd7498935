/*
 * Floods a room with invented messages from one client and checks that nothing belonging to the
 * others has changed. It first sets up a seat, a shared action, a team and an open invitation
 * among three people and records the room without Eve's own things. After the flood it takes the
 * same record again and compares the two. Cy is the witness in both, and his received pushes show
 * whether anybody else was made to speak.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Google.Protobuf.Reflection;
using Lumo.Testing;

namespace Lumo.Server.Tests.World;

/// <summary>Somebody whose client says whatever it likes.</summary>
public sealed class TroublemakerTests : WorldTest
{
    /// <summary>LUMO_FUZZ sets the number of messages of each kind for a long run.</summary>
    [Fact]
    public async Task Nobody_can_move_seat_speak_or_answer_for_somebody_else()
    {
        var (ada, bo, cy) = (await Arrive("Ada"), await Arrive("Bo"), await Arrive("Cy"));
        var eve = await Arrive("Eve");
        // Ada can invite only a friend, and her open invitation to Cy is one of the things Eve
        // might try to answer.
        Sql("INSERT INTO friendship (low, high, at) VALUES (?1, ?2, 0)", ada.User.Id, cy.User.Id);
        await ada.Use(109);
        await bo.Move(3, 3, MoveStatus.End);
        // Bo starts an action with Cy. Both report that they are prepared before Cy agrees, which
        // gives the action and the team counted below.
        var hands = (await bo.Click(500056, cy)).EventId;
        await bo.Report(hands, ActionStatus.EndPrepare);
        await cy.Report(hands, ActionStatus.EndPrepare);
        await cy.Report(hands, ActionStatus.AgreeAccept);
        await ada.Ask(new InvitationReq { InviteeId = (long)cy.Id });
        var before = await StateWithout(eve, cy);

        // Makes sure that there is something to damage: three people without Eve, one taken seat,
        // one action and one team. Comparing empty states would prove nothing.
        Assert.Equal((3, 1, 1, 1), (before.PlayerInfo.Count, before.RoomElementInfo.Count, before.ActionEvent.Count,
            before.ActionTeam.Count));

        // Real ids are handed to Eve so that her messages hit existing actions and teams, and are
        // not just turned away as unknown.
        var known = before.ActionEvent.Select(action => action.EventId)
            .Concat(before.ActionTeam.Select(team => team.TeamId)).Append(hands).ToArray();
        // A fixed seed repeats the same choices in every run, so that a failure can be looked into
        // again.
        var random = new Random(1);
        var inventor = new Inventor(random, Id);
        MessageDescriptor[] kinds =
        [
            MoveReq.Descriptor, PlayerPoseReq.Descriptor, FaceCaptureReq.Descriptor, ClickActionReq.Descriptor,
            ActionStatusPushResp.Descriptor, PayForActionReq.Descriptor, StateSyncActionReq.Descriptor,
            LeaveActionReq.Descriptor, ElementInteractReq.Descriptor, UpdateElementViewStatusReq.Descriptor,
            ImSendMsgReq.Descriptor, ImMsgInputStatusReq.Descriptor, AcceptInvitationReq.Descriptor,
            InvitationReq.Descriptor, UserConfigReq.Descriptor, GetMapInfoReq.Descriptor,
        ];
        // By default 300 rounds of 16 kinds make 4800 messages. The beat every 20 rounds lets the
        // server catch up, as Send does not wait for replies.
        for (var i = int.Parse(Environment.GetEnvironmentVariable("LUMO_FUZZ") ?? "300"); i > 0; i--)
        {
            foreach (var kind in kinds) eve.Send(inventor.Invent(kind));
            if (i % 20 == 0) await eve.Client.BeatAsync();
        }

        await eve.Client.BeatAsync();
        Assert.Equal(before, await StateWithout(eve, cy));
        // Nobody spoke or showed a face during the setup, so any sender other than Eve would be
        // somebody she spoke for.
        Assert.DoesNotContain(await Heard(cy), speaker => speaker != eve.Id);
        NothingFailed();

        // Mixes ids that exist with ones that hardly can. The range ends at 115, as the upper
        // bound is exclusive, and includes the seats 104 and 109. NextInt64 gives no negative
        // numbers, so the cast keeps the value.
        ulong Id() => random.Next(5) switch
        {
            0 => new[] { ada, bo, cy }[random.Next(3)].Id,
            1 => known[random.Next(known.Length)],
            2 => (ulong)random.Next(99, 116),
            3 => 1,
            _ => (ulong)random.NextInt64(),
        };
    }

    /// <summary>Everything in the room that is not the troublemaker's own.</summary>
    static async Task<UserWorldInfo> StateWithout(Walker eve, Walker witness)
    {
        var state = (await witness.Ask<GetUserWorldInfoResp>(new GetUserWorldInfoReq())).UserWorldInfo;
        // ToList copies the matches first, since removing from a list while going through it
        // throws.
        foreach (var player in state.PlayerInfo.Where(player => player.Id == eve.Id).ToList())
        {
            state.PlayerInfo.Remove(player);
        }

        foreach (var action in state.ActionEvent.Where(action => eve.Id == action.SenderId).ToList())
        {
            state.ActionEvent.Remove(action);
        }

        foreach (var team in state.ActionTeam.Where(team => team.Member.Contains(eve.Id)).ToList())
        {
            state.ActionTeam.Remove(team);
        }

        // What stands there is for everybody; who sits on it is not.
        var seats = state.RoomElementInfo.SelectMany(info => info.SeatInfo.Select(seat => (info.Id, seat)))
            .Where(seat => seat.seat.UserId != eve.Id).ToList();
        // The elements are rebuilt with one entry for each taken seat, so empty elements, and
        // changes to them, drop out of the comparison.
        state.RoomElementInfo.Clear();
        state.RoomElementInfo.Add(seats.Select(seat => new RoomElementInfo { Id = seat.Id, SeatInfo = { seat.seat } }));
        return state;
    }

    /// <summary>Who has spoken, typed, moved or shown a face.</summary>
    static async Task<List<ulong>> Heard(Walker witness)
    {
        // The beat lets pushes under way arrive before the list is read. It then gives the senders
        // of chat lines and of face captures.
        await witness.Client.BeatAsync();
        return
        [
            .. witness.Client.Received.Where(message => message.MsgType == LumoMsgType.ImMsgPushReq)
                .Select(message => ImMsgPushReq.Parser.ParseFrom(message.Payload).SenderId),
            .. witness.Client.Received.Where(message => message.MsgType == LumoMsgType.FaceCapturePushReq)
                .Select(message => FaceCapturePushReq.Parser.ParseFrom(message.Payload).SenderId),
        ];
    }
}
