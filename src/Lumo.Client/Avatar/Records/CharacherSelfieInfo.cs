namespace Lumo.Character;

/// <summary>The selfie pose of an avatar, as the other players of a room get it.</summary>
public class CharacherSelfieInfo
{
    public Quaternion rotation;
}
