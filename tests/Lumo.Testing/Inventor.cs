/*
 * Builds random protobuf messages from their descriptors alone, so that code which receives them
 * meets odd but well-formed input. Invent walks the fields of a message and takes content from
 * Value, which calls Invent again for nested messages. All choices come from the given random
 * source and id function.
 */
using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Lumo.Testing;

/// <summary>Makes up messages that parse, with any values in any fields.</summary>
/// <param name="id">Long numbers: now and then those of somebody or something that exists.</param>
public sealed class Inventor(Random random, Func<ulong> id)
{
    public IMessage Invent(MessageDescriptor kind)
    {
        // Parsing no bytes yields an empty message of a type known only at run time.
        var message = kind.Parser.ParseFrom(ByteString.Empty);
        // Next(8) gives 0 to 7 and 0 skips the field, so about one in eight stays unset. In a
        // oneof, the last field set wins.
        foreach (var field in kind.Fields.InDeclarationOrder().Where(_ => random.Next(8) > 0))
        {
            if (field.IsRepeated)
            {
                var list = (IList)field.Accessor.GetValue(message);
                // Zero to five elements.
                for (var count = random.Next(6); count > 0; count--) list.Add(Value(field));
            }
            else if (Value(field) is { } value) field.Accessor.SetValue(message, value);
        }

        return message;
    }

    /// <summary>
    /// Null leaves a single field unset. Enum numbers run from -1 to 11, so undeclared ones can
    /// occur too.
    /// </summary>
    object? Value(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Float => random.Next(4) switch
        {
            0 => float.NaN,
            1 => float.PositiveInfinity,
            _ => (float)(random.NextDouble() * 60 - 30),
        },
        FieldType.Double => double.NaN,
        FieldType.String => random.Next(4) == 0 ? $"{id()}" : "<size=900>" + new string('x', random.Next(300)),
        FieldType.Bytes => ByteString.CopyFrom(new byte[random.Next(700)]),
        FieldType.Bool => random.Next(2) == 0,
        FieldType.Enum => random.Next(-1, 12),
        FieldType.UInt32 => (uint)random.Next(4),
        FieldType.Int32 or FieldType.SInt32 => random.Next(4),
        FieldType.Int64 or FieldType.SFixed64 => (long)id(),
        FieldType.UInt64 => id(),
        FieldType.Message when field.MessageType.File.Package != "google.protobuf" => Invent(field.MessageType),
        _ => null,
    };
}
