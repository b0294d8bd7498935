using System.Collections;
using System.Reflection;
using Com.Orvin.Protobuf.Common;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Lumo.App;
using Lumo.App.Net.TCP;
using Lumo.Protocol;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Damaged frames over a real connection, to every command there is. A good frame after them must still arrive.
/// </summary>
static class FrameFuzz
{
    const int Batch = 100, BatchesPerConnection = 5;

    static readonly Type[] ClientTypes = [.. typeof(BaseModule).Assembly.GetTypes().Where(type => !type.IsAbstract)];

    static readonly ProtoDeserializationAttribute[] Handled =
        [.. ClientTypes.SelectMany(type => type.GetCustomAttributes<ProtoDeserializationAttribute>())];

    public static void Feed(ClientBench client, Random random, int count)
    {
        using var peer = new RawPeer();
        client.ConnectTo(peer);
        var modules = ClientBench.Network.SocketPlayer!.PlayerApp.ModuleManager;
        foreach (var type in ClientTypes.Where(type =>
            type.IsSubclassOf(typeof(BaseModule)) && !modules.HasModule(type.Name)))
        {
            modules.LoadModule(type);
        }

        var moves = new MoveCounter();
        for (var batch = 1; batch * Batch <= count; batch++)
        {
            using var frames = new MemoryStream();
            for (var i = 0; i < Batch; i++) WriteDamaged(frames, random);
            frames.WriteFrame(MoveCounter.Move((ulong)batch));

            // Nothing after a broken prefix can be read, so those come last on a connection.
            var last = batch % BatchesPerConnection == 0;
            if (last) frames.Write([0xFF, 0xFF, 0xFF, .. random.Noise(64)]);

            var sending = peer.Stream.WriteAsync(frames.ToArray()).AsTask();
            ClientBench.Until(() => sending.IsCompleted && moves.LastSender == (ulong)batch);
            if (last) client.ConnectTo(peer);
        }
    }

    static void WriteDamaged(Stream frames, Random random)
    {
        if (random.Next(50) == 0)
        {
            frames.Write([0xFF, 0xFF, 0xFF, 0xFF, (byte)random.Next(8, 16)]);
            return;
        }

        byte[] body;
        do body = Envelope(random);
        while (new Frame(body.Length, body).TryParse(LumoMsg.Parser, out var read, out _)
            && read.MsgType == LumoMsgType.ForceDisconnectPushReq);

        frames.Write([.. MathUtility.Int2VarInt(body.Length), .. body]);
    }

    /// <summary>The damage lies in the envelope, in the payload's bytes, or in the payload's values.</summary>
    static byte[] Envelope(Random random)
    {
        var (route, layer) = (random.Pick(Handled), random.Next(3));
        var payload = Absurd(route.DeserializationType, random, depth: 0).ToByteArray();
        var envelope = new LumoMsg
        {
            Seq = (ulong)random.NextInt64(),
            AckId = (ulong)random.NextInt64(),
            MsgType = route.ResponseCode,
            Payload = ByteString.CopyFrom(layer == 1 ? random.Spoil(payload) : payload),
        }.ToByteArray();
        return layer == 0 ? random.Spoil(envelope) : envelope;
    }

    static IMessage Absurd(Type type, Random random, int depth)
    {
        var message = (IMessage)Activator.CreateInstance(type)!;
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder()
            .Where(_ => depth < 4 && random.Next(4) > 0))
        {
            if (Value(field, random, depth) is not { } value) continue;
            if (field.IsRepeated) ((IList)field.Accessor.GetValue(message)).Add(value);
            else field.Accessor.SetValue(message, value);
        }

        return message;
    }

    static object? Value(FieldDescriptor field, Random random, int depth) => field.FieldType switch
    {
        _ when field.IsMap => null,
        FieldType.String => random.Pick("0", "0", "0", "904", "1006", "<color=<b><sprite=-1>{0}", "\0\n\u202e"),
        FieldType.Bool => true,
        FieldType.Float => random.Pick(float.NaN, float.NegativeInfinity, 1e38f),
        FieldType.Int32 => random.Pick(-1, int.MaxValue),
        FieldType.UInt32 => uint.MaxValue,
        FieldType.Int64 => random.Pick(long.MinValue, -1, long.MaxValue),
        FieldType.UInt64 => ulong.MaxValue,
        FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, random.Next(-2, 30)),
        FieldType.Message when field.MessageType.File.Package != "google.protobuf" =>
            Absurd(field.MessageType.ClrType, random, depth + 1),
        _ => null,
    };
}
