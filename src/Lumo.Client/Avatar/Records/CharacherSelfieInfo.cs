using System.Text.Json;
using System.Text.Json.Serialization;

namespace Lumo.Character;

/// <summary>The selfie pose of an avatar, as the other players of a room get it.</summary>
public class CharacherSelfieInfo : IJsonOnDeserialized
{
    public Quaternion rotation;

    /// <summary>Another program may say anything. Who is turned by no rotation is not seen, nor is any shadow.</summary>
    void IJsonOnDeserialized.OnDeserialized()
    {
        if (!float.IsNormal(rotation.LengthSquared())) throw new JsonException("This is no rotation.");
    }
}
