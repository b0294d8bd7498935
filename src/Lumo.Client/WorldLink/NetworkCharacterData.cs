using System.Text.Json;
using System.Text.Json.Serialization;
using Com.Orvin.Protobuf.Common;

namespace Lumo;

/// <summary>Where a player of a room stands. It travels as JSON.</summary>
public struct NetworkCharacterData : IJsonOnDeserialized
{
    /// <summary>Metres, and degrees. Beyond, two places next to each other are soon the same number.</summary>
    const float Most = 10_000;

    public Vector3 Position;

    /// <summary>Degrees.</summary>
    public Vector3 Angle;

    public MoveStatus MoveStatus;

    /// <summary>Another program may say anything, and who looks for a place beside nowhere finds none.</summary>
    readonly void IJsonOnDeserialized.OnDeserialized()
    {
        if (!(Position.Length() < Most && Angle.Length() < Most)) throw new JsonException("This is no place on a stage.");
    }
}
