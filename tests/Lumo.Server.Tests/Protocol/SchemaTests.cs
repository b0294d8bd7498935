/*
 * Pins the wire format of the protobuf messages and the roles of their type numbers. Samples pairs
 * messages with their bytes, and one test takes each pair in both directions. The others cover
 * data from a newer schema, the declarations in each schema file, and what the extension methods
 * of LumoMsgType answer. A changed field number shows only if a sample sets that field.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Consumer;
using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.Item;
using Com.Orvin.Protobuf.User;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Google.Protobuf;
using Lumo.Protocol;

namespace Lumo.Server.Tests.Protocol;

/// <summary>
/// Peers rely on these bytes. They are worked out by hand (key = number × 8 + wire type), mostly where numbers are
/// irregular.
/// </summary>
public sealed class SchemaTests
{
    /// <summary>
    /// Varints carry seven bits a byte, so 64 set bits take nine full bytes and one more bit.
    /// Negative enum and integer values are widened to 64 bits first, which is why -1 and
    /// ulong.MaxValue look alike.
    /// </summary>
    const string MinusOne = "FF FF FF FF FF FF FF FF FF 01";

    static readonly BaseResp Ok = new() { Code = "0" };

    /// <summary>
    /// In the first sample 08 is field 1 as a varint and AC 02 is 300 (0x2C + 2 × 128); 1A is field
    /// 3 with a length, here one byte, 07. Fields at their zero value are left out, as HeartBeatReq
    /// and Success show, but a false ActionRepeat is a message of its own and leaves 12 00. Similar
    /// messages can number their fields differently: InvitationId is field 2 in InvitationResp and
    /// field 4 in CreationInvitationResp.
    /// </summary>
    static readonly (IMessage Message, string Bytes)[] Samples =
    [
        (new LumoMsg { Seq = 300, MsgType = LumoMsgType.LoginReq, Payload = ByteString.CopyFrom(7), AckId = 1 },
            "08 AC 02 10 02 1A 01 07 20 01"),
        (new LumoMsg { Seq = ulong.MaxValue, MsgType = LumoMsgType.HeartBeatReq }, $"08 {MinusOne}"),
        (new LumoMsg { MsgType = LumoMsgType.None }, $"10 {MinusOne}"),
        (new HeartBeatResp { Resp = Ok, MandatoryUpgrade = true, LastCheckedTime = 2500 },
            "0A 03 0A 01 30 10 01 20 C4 13"),
        (new LoginResp { Resp = new() { Desc = "好" }, ReenterWorldType = ReenterWorldTypeEnum.Available },
            "0A 05 12 03 E5 A5 BD 10 01"),
        (new BasePushResp { AckId = 5, ResultEnum = PushRespResultEnum.Success }, "08 05"),
        (new AssetMetaDataPb { Thumbnail = "t", Category = uint.MaxValue, IsDefault = true, Weight = "0.5" },
            "32 01 74 50 FF FF FF FF 0F 58 01 62 03 30 2E 35"),
        (new AssetMetaDataSimplePb { Thumbnail = "t", Rarity = 2 }, "22 01 74 30 02"),
        (new PlayerResourceChangedPushReq
            {
                CurrencyChanged = { new CurrencyChanged { CurrencyType = UserPropertyTypePb.Sparkle, Amount = 9 } },
                AmdChanged = { new AmdChanged { ChangedAmount = -1 } },
            },
            $"12 04 08 03 20 09 1A 0B 10 {MinusOne}"),
        (new FriendStatusChangedPushReq { UserId = -1, FriendshipLevel = 2, FriendStatus = FriendStatus.Enable },
            $"08 {MinusOne} 20 02 28 01"),
        (new LumoMsgMqDTO { LumoMsg = new(), TraceId = "a" }, "12 00 3A 01 61"),
        (new MapElement
            {
                Location = { 1 }, Description = "d", TeleporterExtra = new(),
                Command = { new MapElementCommand { Params = { "p" } } },
            },
            "22 04 00 00 80 3F 4A 01 64 82 01 03 12 01 70 8A 01 00"),
        (new RoomElementInfo
            {
                Type = MapElementType.DoorArea, RoomDoorInfo = new() { ViewStatus = ElementViewStatus.Local },
            },
            $"10 06 32 0B 18 {MinusOne}"),
        (new RoomCableInfo { ViewStatus = ElementViewStatus.CableRunningA2B, ElapsedDuration = 2500 },
            "08 05 18 C4 13"),
        (new ElementInteractRewardPushReq
            {
                LeafCurrent = 3, LeafReward = { new LeafReward() }, FriendshipReward = { new FriendshipReward() },
            },
            "0A 00 12 00 18 03"),
        (new PlayerInfo { Body = "b", PoseList = { new PlayerPose { PoseType = PoseType.Afk } }, MotionBitmask = 1 },
            "42 01 62 62 02 08 03 78 01"),
        (new MoveReq { Angle = { 2 }, MoveStatus = MoveStatus.ForwardOnly }, "1A 04 00 00 00 40 20 04"),
        (new MovePushReq { Angle = { 2 }, MoveStatus = MoveStatus.ForwardOnly }, "22 04 00 00 00 40 28 04"),
        (new PlayerListChangePushReq { PlayerLeave = { 1, 2 }, Reason = PlayerChangeReason.UserLogout },
            "1A 02 01 02 28 06"),
        (new UserConfigReq { ActionRepeat = false }, "12 00"),
        (new UserConfigReq { ActionRepeat = true }, "12 02 08 01"),
        (new InvitationResp { InvitationId = 1, InviteeId = 2, CountdownDuration = 30 }, "10 01 18 02 20 1E"),
        (new CreationInvitationResp { InvitationId = 1, InviteeId = 2, CountdownDuration = 30 }, "10 02 18 1E 20 01"),
        (new InvitationPushReq { CountdownDuration = 30 }, "38 1E"),
        (new CreationInvitationPushReq { RoomId = "r", CountdownDuration = 30 }, "0A 01 72 30 1E"),
        (new ClickActionReq { ActionId = 7, TeamId = 9 }, "08 07 20 09"),
        (new ActionStatusPushReq { Status = ActionStatus.DestActivelyCancel, ActionItem = new() { Price = 5 } },
            "10 14 2A 02 48 05"),
        (new LocationInfo { Location = { 1, 2, 3 } }, "12 0C 00 00 80 3F 00 00 00 40 00 00 40 40"),
        (new StateSyncActionPushReq { MemberLocation = { new LocationInfo { UserId = 1 } } }, "22 02 08 01"),
        (new ImMsgInputStatusPushReq { Status = ImMsgInputStatus.EndInput, ExpireDurationMs = 1000 }, "10 01 18 E8 07"),
        (new ImMsgPushReq { Content = "hi", ExpireDurationMs = 1000 }, "2A 02 68 69 38 E8 07"),
    ];

    /// <summary>
    /// The blanks are there for the reader only; what remains must be whole pairs of hex digits, or
    /// the conversion throws.
    /// </summary>
    internal static byte[] Hex(string text) => Convert.FromHexString(text.Replace(" ", ""));

    [Fact]
    public void Messages_are_written_and_read_as_the_bytes_worked_out_by_hand() => Assert.All(Samples, sample =>
    {
        Assert.Equal(Hex(sample.Bytes), sample.Message.ToByteArray());
        // Parsing starts from the bytes worked out by hand, not from those just written, so a
        // mistake shared by writer and reader can't cancel itself out. The samples are typed as
        // IMessage, so the parser comes from each descriptor.
        Assert.Equal(sample.Message, sample.Message.Descriptor.Parser.ParseFrom(Hex(sample.Bytes)));
    });

    [Fact]
    public void What_a_newer_peer_adds_survives()
    {
        // Field 4 arrives as a single unpacked float (25) and is written back packed (22 04).
        // Fields 14 and 15 belong to one oneof, where the last to arrive wins, so 72 00 is gone.
        // Field 8 is unknown here: its 40 07 is kept and written after the known fields. The 99 in
        // field 3 stays as it came.
        var element = MapElement.Parser.ParseFrom(Hex("18 63 25 00 00 80 3F 40 07 72 00 7A 00"));

        Assert.Equal(MapElement.ExtraDataOneofCase.ChatExtra, element.ExtraDataCase);
        Assert.Equal(Hex("18 63 22 04 00 00 80 3F 7A 00 40 07"), element.ToByteArray());
    }

    /// <summary>
    /// Each entry is the package, then the number of top-level messages, then that of enums, in the
    /// order of the descriptors below. Two files share the package common. Adding a declaration
    /// means raising its count here.
    /// </summary>
    [Fact]
    public void The_files_have_their_packages_and_declarations() => Assert.Equal(
        ["common 3 7", "common 9 5", "user 0 1", "item 5 1", "friend 1 0", "world 7 1", "world.action 13 7",
            "world 58 18", "creation 6 0", "im 6 2", "consumer 0 0"],
        new[]
        {
            CommonReflection.Descriptor, CommonMsgReflection.Descriptor, UserReflection.Descriptor,
            ItemReflection.Descriptor, FriendReflection.Descriptor, ServerMsgReflection.Descriptor,
            WorldActionMsgReflection.Descriptor, WorldMsgReflection.Descriptor, CreationReflection.Descriptor,
            ImMsgReflection.Descriptor, ConsumerRpcServiceReflection.Descriptor,
        }.Select(file =>
            $"{file.Package.Replace("com.orvin.protobuf.", "")} {file.MessageTypes.Count} {file.EnumTypes.Count}"));

    [Fact]
    public void Every_type_number_has_its_role()
    {
        // Tries -1 to 198, numbers without a name included, so the methods must answer for those
        // too instead of throwing. As the lists are compared whole, a new type has to be entered
        // in each list it belongs to.
        static int[] Where(Func<LumoMsgType, bool> holds) =>
            [.. Enumerable.Range(-1, 200).Where(number => holds((LumoMsgType)number))];

        Assert.Equal(
            [0, 2, 4, 8, 20, 22, 25, 28, 32, 36, 38, 40, 50, 54, 58, 65, 68, 72, 79, 82, 85, 88, 91, 93, 96, 99],
            Where(type => type.ReplyType() != null));
        // Type 91 is answered with its own number, so a request and its reply can't be told apart
        // by type there.
        Assert.Equal([91], Where(type => type.ReplyType() == type));
        // Each of these is one above a number in the first list.
        Assert.Equal([9, 26, 29, 33, 41, 51, 59, 66, 69, 73, 80, 97], Where(type => type.IsBareResult()));
        Assert.Equal([16, 34, 43, 44, 60, 61, 64, 74, 76],
            Where(type => type.AcknowledgementType() == LumoMsgType.BasePushResp));
        // The pushes share no number with the types that have a reply, and they include all nine
        // that are acknowledged with BasePushResp.
        Assert.Equal([10, 16, 24, 30, 34, 42, 43, 44, 52, 56, 60, 61, 64, 67, 70, 74, 76, 78, 84, 87, 90, 92, 95, 98,
            103, 104, 105, 106, 108],
            Where(type => type.IsPush()));
    }
}
