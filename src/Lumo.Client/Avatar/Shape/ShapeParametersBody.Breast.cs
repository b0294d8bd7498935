/*
 * Shapes the breast bones of one side from source variables. ShapeBreast places the chain, turns
 * it if the body asks for that, and then shapes the surface and the tip. Each step names the left
 * bone, and Breast finds the one for the side; where there is none, the rule for it is skipped.
 */
using static Lumo.Character.ShapeParametersBody.SourceVarName;
using static Lumo.Character.ShapeParametersBody.TargetBoneName;

namespace Lumo.Character;

// The bodies of the wardrobe have none of these bones; the rules serve models that do.
public abstract partial class ShapeParametersBody
{
    /// <summary>
    /// One distance serves every bone passed in, so the enumeration must keep all these left bones
    /// equally far from their right counterparts. Inserting a name on one side alone would shift
    /// the lookups.
    /// </summary>
    CustomBoneInfo? Breast(TargetBoneName left, Side side) =>
        Bone(left + side.Of(0, Scale_R_Breast_00 - Scale_L_Breast_00));

    void ShapeBreast(Side side)
    {
        PlaceBreastChain(side);
        if (_turnsBreast) TurnBreastChain(side);
        ShapeBreastSurface(side);
        ShapeBreastTip(side);
    }

    /// <summary>
    /// Writes positions and scales only. The rotations, and the y of the second and third links,
    /// belong to TurnBreastChain and stay untouched when that is skipped.
    /// </summary>
    void PlaceBreastChain(Side side)
    {
        var forward = Sum(Source_Breast00Aid03ScaleZ, Source_Breast00Aid02ScaleZ, Source_L_BreastRY).Z
            + Sum(Source_BreastTransY, Source_BreastRX).Z;
        var sideways = Place(side.Of(Source_L_BreastTransX, Source_R_BreastTransX)).X;
        // Passed on in full to the second link and by half to the third: 0.02 adds 0.02 and 0.01.
        var reach = Place(Source_BreastTransZ).Z;

        Breast(Scale_L_Breast_00, side)?.Move(y: Place(Source_BreastTransY).Y, z: forward);
        Breast(Define_L_Breast_01, side)?.Move(Place(Source_Breast01Size) with { X = sideways })
            .Scale(Size(Source_Breast01Size));
        Breast(Define_L_Breast_02, side)?.Move(z: Place(Source_Breast02Size).Z + reach)
            .Scale(Size(Source_Breast02Size));
        Breast(Define_L_Breast_03, side)?.Move(z: Place(Source_Breast03Size).Z + reach * 0.5f)
            .Scale(Size(Source_Breast03Size));
    }

    void TurnBreastChain(Side side)
    {
        // The side's own angle plus a shared one, which takes the sign of the side.
        var yaw = Angles(side.Of(Source_L_BreastRY, Source_R_BreastRY)).Y + side.Sign * Angles(Source_Breast01Size).Y;
        Breast(Scale_L_Breast_00, side)?.Turn(Angles(Source_BreastRX).X, side.Sign * 8);
        Breast(Define_L_Breast_01, side)?.Turn(Angles(Source_Breast01Size).X, yaw);
        Breast(Define_L_Breast_02, side)?.Move(y: Place(Source_Breast02Size).Y).Turn(Angles(Source_Breast02Size).X);
        Breast(Define_L_Breast_03, side)?.Move(y: Place(Source_Breast03Size).Y).Turn(Angles(Source_Breast03Size).X);
    }

    void ShapeBreastSurface(Side side)
    {
        var (first, second, third) = (Source_Breast01Shape1, Source_Breast02Shape1, Source_Breast03Shape1);
        // The first surface bone takes its z scale from here, while the second and third are
        // multiplied by x and y only.
        var reach = Size(Source_BreastTransZ);
        Breast(Scale_L_Breast_01, side)?.Move(side.Mirror(Place(first)))
            .Turn(Angles(first).X, side.Sign * Angles(first).Y).Scale(Size(first) with { Z = reach.Z });
        Breast(Scale_L_Breast_02, side)?.Move(side.Mirror(Place(second)))
            .Turn(Angles(second).X, side.Sign * Angles(second).Y).Scale(Size(second) * (reach with { Z = 1 }));
        Breast(Scale_L_Areola03, side)?.Move(y: Place(third).Y, z: Place(third).Z)
            .Turn(Angles(third).X).Scale((Size(third) * reach) with { Z = 1 });
        // The second hit shape adds just its z to the position, and its x scales all three axes
        // alike.
        Breast(Hit_L_Breast_02, side)
            ?.Move(side.Mirror(Place(Source_BreastShape1)) + Vector3.UnitZ * Place(Source_HitBreastShape2).Z)
            .Scale(Size(Source_BreastShape1) * Size(Source_HitBreastShape2).X);
    }

    void ShapeBreastTip(Side side)
    {
        var (outer, ring) = (Size(Source_DefineNipple01Size), Size(Source_Nipple015Size));
        var (depth, inner) = (Place(Source_Nipple01).Z - 0.01f, Product(Source_Nipple02, Source_Nipple02Size));

        // Width is copied to height, so the scale stays round: (1.2, 1, 1) becomes (1.2, 1.2, 1).
        Breast(Define_L_Areola01, side)?.Move(z: Sum(Source_Nipple01, Source_Nipple01Size).Z)
            .Scale(outer with { Y = outer.X });
        Breast(Scale_L_Areola01_, side)?.Move(z: depth * -1.2f).Scale(Product(Source_Nipple01, Source_Nipple01Size));
        // The division takes the scale of Source_Nipple01 out again, so none of its components may
        // be 0. With 1.5 there and 1 in the other variable, x becomes 1.2 / 1.5 = 0.8.
        Breast(Scale_L_Areola025, side)
            ?.Scale(((Size(Source_Nipple02Size) * 1.2f) with { Z = 1 }) / Size(Source_Nipple01));
        // A ring of (1.2, 1.1, 1) gives (1.1, 1.1, 1) * 1.2 + 0.1 = (1.42, 1.42, 1.3).
        Breast(Scale_L_Areola015, side)?.Move(z: Place(Source_Nipple015Size).Z + 0.0025f - depth)
            .Scale((ring with { X = ring.Y }) * ring.X + new Vector3(0.1f));
        // The x of Source_Nipple01 serves here as additional depth along z.
        Breast(Scale_L_Areola02_, side)
            ?.Move(z: Sum(Source_Nipple02, Source_Nipple02Size).Z + 0.004f + Place(Source_Nipple01).X).Scale(inner);
        // Dividing by the scale given to the bone above removes that factor from this one.
        Breast(Scale_L_AreolaAcc, side)?.Move(z: Place(Source_NippleAccStand).Z)
            .Scale(Product(Source_NippleAccStand, Source_NippleAccSize) / inner);
    }
}
