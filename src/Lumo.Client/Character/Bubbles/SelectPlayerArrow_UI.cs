namespace Lumo.Character;

/// <summary>The arrow over the person whom the user has chosen.</summary>
public class SelectPlayerArrow_UI : OverheadMark
{
    /// <summary>
    /// Metres between the two people at which it shows, and from the camera at which it begins to shrink.
    /// </summary>
    const float FarthestPerson = 20, FullSize = 10;

    public LumoUIAnimation animationArrow;
    public float scaleRate = 1;

    protected override int Height => Marks.GetBaseHeight(UserId) + Marks.GetArrowHeight(UserId);

    public void Init(LumoCharaCon avatar) => Follow(avatar);

    protected override float AlphaAt(float distance)
    {
        animationArrow.Node.LocalScale =
            distance > FullSize ? new Vector3(FullSize / distance * scaleRate) : Vector3.One;
        return CharacterManager.Instance.GetController().OrNull() is { } own
            && Vector3.Distance(own.Node.Position, M_Character!.Node.Position) > FarthestPerson ? 0 : 1;
    }
}
