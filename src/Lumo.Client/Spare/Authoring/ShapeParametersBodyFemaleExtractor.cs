using static Lumo.Character.ShapeParametersBase;
using static Lumo.Character.ShapeParametersBody;
using static Lumo.Character.ShapeParametersBody.SourceVarName;
using static Lumo.Character.ShapeParametersBody.TargetBoneName;

namespace Lumo.Character;

public class ShapeParametersBodyFemaleExtractor : ShapeExtractor
{
    // Where a rule combines several variables, one of them takes the whole pose and the others stay neutral.
    static readonly (TargetBoneName Bone, SourceVarName Variable, Func<Node, CustomVarInfo> Read)[] Readings =
    [
        (Scale_Head, Source_Head, Size),
        (Scale_Neck, Source_Neck, Trunk),
        (Scale_UpperChest, Source_Spine03, Trunk),
        (Scale_L_Shoulder_02, Source_L_ShoulderAid03, PlaceAndSize),
        (Scale_R_Shoulder_02, Source_R_ShoulderAid03, PlaceAndSize),
        (Scale_L_UpperArm_01, Source_L_ArmAid03, PlaceAndSize),
        (Scale_R_UpperArm_01, Source_R_ArmAid03, PlaceAndSize),
        (Scale_L_UpperArm_02, Source_Arm02, PlaceAndSize),
        (Scale_L_UpperArm_03, Source_Arm03Blend01, Size),
        (Scale_L_CoreElbow, Source_ForeArm01, Size),
        (Scale_L_LowerArm, Source_ForeArm02Blend01, Size),
        (Scale_L_Wirst, Source_ForeArm03, Size),
        (Scale_Chest, Source_Spine02, PlaceAndSize),
        (Scale_Spine, Source_Belly, Whole),
        (Scale_Waist_01, Source_Waist01, PlaceAndSize),
        (Scale_Waist_02, Source_Waist02, PlaceAndSize),
        (Scale_L_Hip, Source_Hip, PlaceAndSize),
        (Scale_L_UpperLeg_01, Source_L_Thigh01, Whole),
        (Scale_R_UpperLeg_01, Source_R_Thigh01, Whole),
        (Scale_L_UpperLeg_02, Source_L_Thigh02Blend01, Whole),
        (Scale_R_UpperLeg_02, Source_R_Thigh02Blend01, Whole),
        (Scale_L_UpperLeg_03, Source_L_Thigh03, Whole),
        (Scale_R_UpperLeg_03, Source_R_Thigh03, Whole),
        (Scale_L_LowerLeg_01, Source_L_UpperLeg, PlaceAndSize),
        (Scale_R_LowerLeg_01, Source_R_UpperLeg, PlaceAndSize),
        (Scale_L_LowerLeg_02, Source_L_LowerLeg, PlaceAndSize),
        (Scale_R_LowerLeg_02, Source_R_LowerLeg02, PlaceAndSize),
        (Scale_L_LowerLeg_03, Source_Foot, Size),
        (Scale_R_LowerLeg_03, Source_Foot, Size),
        (Scale_L_Breast_00, Source_BreastTransY, Place),
        (Scale_L_Breast_00, Source_BreastRX,
            bone => new() { position = bone.LocalPosition, rotation = bone.LocalAngles }),
        (Define_L_Breast_01, Source_L_BreastTransX, Place),
        (Define_L_Breast_01, Source_Breast01Size, bone => Turned(bone, bone.LocalAngles * Vector3.UnitX)),
        (Define_L_Breast_01, Source_L_BreastRY, _ => new() { rotation = new(0, 338.96f, 0) }),
        (Define_L_Breast_02, Source_Breast02Size, Whole),
        (Define_L_Breast_03, Source_Breast03Size, Whole),
        (Scale_L_Breast_01, Source_Breast01Shape1, Whole),
        (Scale_L_Breast_02, Source_Breast02Shape1, bone => Turned(bone, bone.Angles)),
        (Scale_L_Areola03, Source_Breast03Shape1, bone => Turned(bone, bone.Angles)),
        (Hit_L_Breast_02, Source_BreastShape1, PlaceAndSize),
        (Define_R_Breast_01, Source_R_BreastTransX, Place),
        (Define_R_Breast_01, Source_R_BreastRY, _ => new() { rotation = new(0, 21.04f, 0) }),
    ];

    protected override string OutputFile => "NewBodyData.txt";

    private protected override NameList Variables => NameList.Of<SourceVarName>();

    private protected override NameList Bones => NameList.Of<TargetBoneName>();

    protected override bool FollowsPose(int variable) => variable < (int)Source_HitHipshape1;

    protected override void ReadBone(int index, Node bone, CustomVarInfo[] pose)
    {
        foreach (var (_, variable, read) in Readings.Where(reading => (int)reading.Bone == index))
            pose[(int)variable] = read(bone);
    }

    static CustomVarInfo Place(Node bone) => new() { position = bone.LocalPosition };

    static CustomVarInfo Size(Node bone) => new() { scale = bone.LocalScale };

    static CustomVarInfo PlaceAndSize(Node bone) => Turned(bone, Vector3.Zero);

    static CustomVarInfo Whole(Node bone) => Turned(bone, bone.LocalAngles);

    static CustomVarInfo Turned(Node bone, Vector3 angles) =>
        new() { position = bone.LocalPosition, rotation = angles, scale = bone.LocalScale };

    static CustomVarInfo Trunk(Node bone) =>
        new() { position = bone.LocalPosition * Vector3.UnitZ, scale = bone.LocalScale with { Y = 1 } };
}
