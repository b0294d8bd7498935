/*
 * Fits the hit bones of trunk and limbs and the eight roots of a skirt to the shaped body.
 * ShapeBody runs the trunk and skirt rules once and the limb rules once for each side. Several
 * variables act on one bone together: Sum adds their positions and Product multiplies their
 * scales, and the breast rules use both helpers too. Girth widens the colliders and the top of the
 * skirt.
 */
using static Lumo.Character.ShapeParametersBody.SourceVarName;
using static Lumo.Character.ShapeParametersBody.TargetBoneName;

namespace Lumo.Character;

// What cloth needs of a shaped body: the colliders that it stays out of, and the roots of a skirt.
public abstract partial class ShapeParametersBody
{
    /// <summary>Round the hips from the front: how much each root follows thighs, belly and hip.</summary>
    static readonly SkirtRoot[] SkirtRoots =
    [
        new(Source_Skirt00_00, Thighs: new(0, 1), Belly: new(0, 1), Hip: new(0, 0)),
        new(Source_Skirt01_00, Thighs: new(0.6f, 0.6f), Belly: new(-0.5f, 1), Hip: new(0, 0)),
        new(Source_Skirt02_00, Thighs: new(1, 0), Belly: new(-1, 0), Hip: new(0.5f, 0)),
        new(Source_Skirt03_00, Thighs: new(0.6f, 0.6f), Belly: new(0, 0), Hip: new(1, 1)),
        new(Source_Skirt04_00, Thighs: new(0, 1), Belly: new(0, 0), Hip: new(0, 1)),
        new(Source_Skirt05_00, Thighs: new(0.6f, 0.6f), Belly: new(0, 0), Hip: new(-1, 1)),
        new(Source_Skirt06_00, Thighs: new(1, 0), Belly: new(1, 0), Hip: new(-0.5f, 0)),
        new(Source_Skirt07_00, Thighs: new(0.6f, 0.6f), Belly: new(0.5f, 1), Hip: new(0, 0)),
    ];

    /// <summary>
    /// Starts from zero, so a variable that was not moved adds nothing.
    /// </summary>
    Vector3 Sum(params ReadOnlySpan<SourceVarName> variables)
    {
        var place = Vector3.Zero;
        foreach (var variable in variables) place += Place(variable);
        return place;
    }

    /// <summary>
    /// Multiplies axis by axis from one, the scale of a variable that was not moved.
    /// </summary>
    Vector3 Product(params ReadOnlySpan<SourceVarName> variables)
    {
        var size = Vector3.One;
        foreach (var variable in variables) size *= Size(variable);
        return size;
    }

    void ShapeTrunkColliders()
    {
        // Raises the waist once and the belly twice: 0.01 here lifts them by 0.01 and 0.02.
        var lift = Place(Source_HitSpineTYShape).Y;
        var waist = Sum(Source_HitWaistShape2, Source_HitWaistShape3);
        var waistLift = Sum(Source_HitWaistShape1, Source_HitWaistShape4, Source_HitWaistShape5).Y + lift;
        // The x of the first product is a plain factor for all axes, while the second product
        // works axis by axis.
        Bone(Hit_WaistUp)?.Move(y: waist.Y + waistLift, z: waist.Z)
            .Scale(Girth * Product(Source_HitWaistShape1, Source_HitWaistShape2).X
                * Product(Source_HitWaistShape3, Source_HitWaistShape5, Source_HitWaistShape4));

        // Only y and z of this sum are used; x comes from the first belly shape alone.
        var belly = Sum(Source_HitBellyShape, Source_HitBellyShape2, Source_HitBellyShape3);
        Bone(Hit_Belly)?.Move(Place(Source_HitBellyShape).X, belly.Y + 2 * lift, belly.Z)
            .Scale(Girth * Product(Source_HitBellyShape, Source_HitBellyShape2, Source_HitBellyShape3));

        // Only the height is taken from this sum, as the depth follows the third shape alone.
        var chest = Sum(Source_HitSpine02Shape1, Source_HitSpine02Shape2, Source_HitSpine02Shape3);
        Bone(Hit_ChestUP)?.Move(y: chest.Y, z: Place(Source_HitSpine02Shape3).Z)
            .Scale(Girth * Product(Source_HitSpine02Shape2, Source_HitSpine02Shape3));

        Bone(Hit_Spine)?.Move(z: Sum(Source_HitSpine01Shape1, Source_HitSpine01Shape2).Z)
            .Scale(Girth * Product(Source_HitSpine01Shape1, Source_HitSpine01Shape2));
    }

    void ShapeLimbColliders(Side side)
    {
        // Every axis has its own selection of shapes: x adds all six, y the third, fourth and
        // sixth, z the first, third and sixth.
        var hip = new Vector3(
            Sum(Source_HitHipshape1, Source_HitHipshape2, Source_HitHipshape3).X
                + Sum(Source_HitHipshape4, Source_HitHipshape5, Source_HitHipshape6).X,
            Sum(Source_HitHipshape3, Source_HitHipshape4, Source_HitHipshape6).Y,
            Sum(Source_HitHipshape1, Source_HitHipshape3, Source_HitHipshape6).Z);
        var hipSize = Product(Source_HitHipshape1, Source_HitHipshape3, Source_HitHipshape4);
        Bone(Hit_L_Hip, side)?.Move(side.Mirror(hip)).Scale(Girth * hipSize * Size(Source_HitHipshape6).X);

        // The third shape shifts the shoulder sideways and in height, but not in depth.
        var shoulder = Sum(Source_HitShoulderShape1, Source_HitShoulderShape2)
            + (Place(Source_HitShoulderShape3) with { Z = 0 });
        Bone(Hit_L_Shoulder, side)?.Move(side.Mirror(shoulder))
            .Scale(Girth * Product(Source_HitShoulderShape1, Source_HitShoulderShape2, Source_HitShoulderShape3));

        // Girth.X widens the arm evenly; x, the direction of the arm, is then set back to 1.
        var arm = Girth.X * Product(Source_HitArmShape2, Source_HitArmShape3, Source_HitArmShape4);
        Bone(Hit_L_UpperArm, side)?.Scale(arm with { X = 1 });
    }

    void ShapeSkirt()
    {
        Bone(Define_SkirtTop)?.Scale(Girth);
        var thighs = new Vector2(Tilt(Source_SkirtThigh01ScaleX), Tilt(Source_SkirtThigh01ScaleZ));
        for (var i = 0; i < SkirtRoots.Length; i++)
        {
            var root = SkirtRoots[i];
            // The aid variable is found by adding 1, so the enumeration must list it directly
            // after its root.
            var (own, aid) = (root.Variable, root.Variable + 1);
            // Works in the ground plane, where the second component is z. The third root, with
            // belly (-1, 0) and hip (0.5, 0), takes the belly's x negated and half the hip's x,
            // and no z from either.
            var place = Flat(Sum(own, aid)) + root.Belly * Flat(Place(Source_Skirtberry))
                + root.Hip * Flat(Place(Source_SkirtHip));
            // Thigh tilts of 10 and 20 with shares of 0.6 each give 18 degrees. Hip.Y also weighs
            // the tilt of the hip.
            var tilt = Vector2.Dot(root.Thighs, thighs) + Angles(own).X + Angles(aid).X + Angles(aid).Z
                + root.Hip.Y * Angles(Source_SkirtHip).X;
            // Relies on the skirt bones being consecutive and in the order of SkirtRoots. The
            // height of the root is left alone.
            Bone(Define_Skirt00 + i)?.Move(x: place.X, z: place.Y).Turn(tilt, Angles(own).Y, Angles(own).Z);
        }

        // Brings angles above 180 to their negative equal before they are weighted: 350 becomes
        // -10, and a share of 0.6 then gives -6 instead of 210.
        float Tilt(SourceVarName variable) => Angles(variable).X - (Angles(variable).X > 180 ? 360 : 0);

        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    /// <summary>Each pair of shares is (sideways, forwards).</summary>
    readonly record struct SkirtRoot(SourceVarName Variable, Vector2 Thighs, Vector2 Belly, Vector2 Hip);
}
