/*
 * Writes the girth bones of trunk, arms and legs, and starts the collider and skirt rules.
 * ShapeBody is the way in: it scales the whole figure and the head, handles the trunk once, and
 * then repeats the limb rules for both sides. Each rule combines source variables, and partly the
 * ext_ targets, into a position, rotation and scale for a bone, and is skipped where the model
 * lacks that bone.
 */
using static Lumo.Character.ShapeParametersBody.ExtSourceVarName;
using static Lumo.Character.ShapeParametersBody.SourceVarName;
using static Lumo.Character.ShapeParametersBody.TargetBoneName;

namespace Lumo.Character;

// Arms lie along x, trunk and legs along y. These bones only give girth, so their scale along the limb stays 1.
public abstract partial class ShapeParametersBody
{
    /// <summary>
    /// Whatever x the factors hold is discarded: girth 1.1 and size (2, 1.2, 1) give (1, 1.32,
    /// 1.1).
    /// </summary>
    Vector3 AroundX(Vector3 size) => (Girth * size) with { X = 1 };

    /// <summary>
    /// The length replaces y outright and is not multiplied by Girth.
    /// </summary>
    Vector3 AroundY(Vector3 size, float length = 1) => (Girth * size) with { Y = length };

    void ShapeBody()
    {
        // Girth is left out here, unlike for the head below, so girth does not change the height.
        Bone(Node_Height)?.Scale(Size(Source_Height) * Target(ext_height, 0.6f, 1));
        Bone(Scale_Head)?.Scale(Girth * Size(Source_Head) * Target(ext_head_size, 1, 1.8f));
        ShapeTrunk();
        ShapeTrunkColliders();
        ShapeSkirt();
        foreach (var side in Side.Both)
        {
            ShapeShoulder(side);
            ShapeArm(side);
            ShapeHip(side);
            ShapeThigh(side);
            ShapeCalf(side);
            ShapeLimbColliders(side);
        }
    }

    void ShapeTrunk()
    {
        // Becomes the y scale of both chest bones, which therefore do stretch along the trunk.
        var collarbone = Target(ext_collarbone_height, 0.5f, 1.1f);
        // Turn without arguments resets the rotation to zero, and y goes back to 0, so no earlier
        // pose remains on those parts.
        Bone(Scale_Neck)?.Move(y: 0, z: Place(Source_Neck).Z).Turn()
            .Scale(AroundY(Size(Source_Neck) * Target(ext_neck_size, 1, 1.8f)));
        Bone(Scale_UpperChest)?.Move(z: Place(Source_Spine03).Z).Turn()
            .Scale(AroundY(Size(Source_Spine03), collarbone));
        // The belly aid deepens the chest but does not widen it, since its x is replaced by 1.
        Bone(Scale_Chest)?.Move(z: Place(Source_Spine02).Z + Place(Source_Spine02AidBerry).Z)
            .Scale(AroundY(Size(Source_Spine02) * (Size(Source_Spine02AidBerry) with { X = 1 }), collarbone));

        // Spine and upper waist share these, so that the belly moves, tilts and swells them
        // together. Its y scale becomes their length; their own y scales are dropped.
        var (belly, bellyTilt, bellySize) = (Place(Source_Belly), Angles(Source_Belly).X, Size(Source_Belly));
        Bone(Scale_Spine)?.Move(y: Place(Source_Spine01).Y + belly.Y, z: Place(Source_Spine01).Z + belly.Z)
            .Turn(bellyTilt).Scale(AroundY(Size(Source_Spine01) * bellySize, bellySize.Y));
        Bone(Scale_Waist_01)?.Move(y: belly.Y, z: Place(Source_Waist01).Z + belly.Z)
            .Turn(bellyTilt).Scale(AroundY(Size(Source_Waist01) * bellySize, bellySize.Y));
        Bone(Scale_Waist_02)?.Move(z: Place(Source_Waist02).Z).Scale(AroundY(Size(Source_Waist02)));
    }

    void ShapeShoulder(Side side)
    {
        var (place, size) = (Place(Source_Shoulder), Size(Source_Shoulder));
        var shoulderAid = side.Of(Source_L_ShoulderAid03, Source_R_ShoulderAid03);
        var armAid = side.Of(Source_L_ArmAid03, Source_R_ArmAid03);
        // Variable and target are added before the sign is applied, so one value serves both
        // sides: 0.01 and -0.04 give -0.03 times the sign.
        var inwards = side.Sign * (place.X + Target(ext_shoulder_width, 0.04f, -0.04f));

        // Along x the shoulder follows its own size without Girth. The aid variable belongs to one
        // side already, so its x needs no sign.
        Bone(Scale_L_Shoulder_02, side)?.Move(x: Place(shoulderAid).X + inwards, z: 0)
            .Scale(size.X, Girth.Y * size.Y, Girth.Z * size.Z * Size(shoulderAid).Z);
        Bone(Scale_L_UpperArm_01, side)?.Move(x: Place(armAid).X, y: place.Y)
            .Scale(AroundX(size with { Z = size.Z * Size(armAid).Z }));
    }

    /// <summary>
    /// Both arms read the same variables. That works without mirroring because no rule here moves a
    /// bone along x.
    /// </summary>
    void ShapeArm(Side side)
    {
        Bone(Scale_L_UpperArm_02, side)?.Move(y: Place(Source_Arm02).Y, z: Place(Source_Arm02).Z)
            .Scale(AroundX(Size(Source_Arm02)));
        Bone(Scale_L_UpperArm_03, side)?.Move(y: 0)
            .Scale(AroundX(Size(Source_Arm03Blend01) * Size(Source_Arm03Blend02)));
        Bone(Scale_L_CoreElbow, side)?.Move(y: 0).Scale(AroundX(Size(Source_ForeArm01)));
        Bone(Scale_L_LowerArm, side)?.Turn()
            .Scale(AroundX(Size(Source_ForeArm02Blend01) * Size(Source_ForeArm02Blend03)));
        Bone(Scale_L_Wirst, side)?.Scale(AroundX(Size(Source_ForeArm03)));
        // The hand takes Girth on all three axes, x included, so it grows as a whole.
        Bone(Scale_L_Hand, side)?.Scale(Girth);
    }

    void ShapeHip(Side side)
    {
        // Deviations from the neutral scale 1; the hip takes on half of them. With Waist01 z at
        // 1.3 and Waist02 at (1.2, 1, 1.1), it gains 0.1 in x and (0.1 + 0.3) / 2 = 0.2 in z.
        var (upper, lower) = (Size(Source_Waist01) - Vector3.One, Size(Source_Waist02) - Vector3.One);
        Bone(Scale_L_Hip, side)?.Move(0, Place(Source_Hip).Y, Place(Source_Hip).Z + Place(Source_Waist02).Z * 0.3f)
            .Turn(Angles(Source_Hip).X).Scale(Size(Source_Hip) + new Vector3(lower.X, 0, lower.Z + upper.Z) * 0.5f);
    }

    void ShapeThigh(Side side)
    {
        var (top, topAid) = side.Of((Source_L_Thigh01, Source_L_Thigh01Aid), (Source_R_Thigh01, Source_R_Thigh01Aid));
        // The aid adds to x and to the scale only; depth and rotation come from the main variable.
        Bone(Scale_L_UpperLeg_01, side)?.Move(x: Place(top).X + Place(topAid).X, z: Place(top).Z)
            .Turn(x: Angles(top).X, z: Angles(top).Z).Scale(AroundY(Size(top) * Size(topAid)));

        var middle = side.Of(Source_L_Thigh02Blend01, Source_R_Thigh02Blend01);
        var middleAid = side.Of(Source_L_Thigh02Blend03, Source_R_Thigh02Blend03);
        // Here both variables count for x and z alike, and the rotation of the bone is left as it
        // is.
        var place = Place(middle) + Place(middleAid);
        Bone(Scale_L_UpperLeg_02, side)?.Move(x: place.X, z: place.Z).Scale(AroundY(Size(middle) * Size(middleAid)));

        var low = side.Of(Source_L_Thigh03, Source_R_Thigh03);
        Bone(Scale_L_UpperLeg_03, side)?.Move(x: Place(low).X, z: Place(low).Z)
            .Turn(x: Angles(low).X, z: Angles(low).Z).Scale(AroundY(Size(low)));
    }

    void ShapeCalf(Side side)
    {
        // Each side has its own variables, so their x is used as it stands, without a sign.
        var (knee, calf) = side.Of((Source_L_UpperLeg, Source_L_LowerLeg), (Source_R_UpperLeg, Source_R_LowerLeg02));
        Bone(Scale_L_LowerLeg_01, side)?.Move(x: Place(knee).X, z: Place(knee).Z).Scale(AroundY(Size(knee)));
        Bone(Scale_L_LowerLeg_02, side)?.Move(y: Place(calf).Y, z: Place(calf).Z).Scale(AroundY(Size(calf)));
        // Follows the foot variable without Girth, equally on both sides.
        Bone(Scale_L_LowerLeg_03, side)?.Scale(Size(Source_Foot) with { Y = 1 });
    }
}
