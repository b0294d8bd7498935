using static Lumo.Character.ShapeParametersBody.ExtSourceVarName;
using static Lumo.Character.ShapeParametersBody.ExtTargetBoneName;

namespace Lumo.Character;

/// <summary>
/// The shape set of a body. Sliders 0 to 43 move source variables by the tables and give the limbs their girth; the
/// extended sliders, 44 to 58, follow fixed rules and mostly stretch the joints themselves.
/// </summary>
public abstract partial class ShapeParametersBody(string tableEnding, bool turnsBreast)
    : ShapeParametersBase(NameList.Of<SourceVarName>(), NameList.Of<TargetBoneName>(), "body", tableEnding)
{
    const int FirstExtendedControl = 44;
    const int LeftBreastGroup = 1, RightBreastGroup = 2, BodyGroup = 4;
    const float HandScale = 0.9f;

    readonly float[] _extended = [1, 0, 0, 0, 1, 1, 0.6f, 0.25f, 0.5f, 0.333f, 0.333f, 0.8333f, 0.5f, 0.5f, 0.5f];
    readonly CustomBoneInfo?[] _extTargetBones = new CustomBoneInfo?[NameList.Of<ExtTargetBoneName>().Count];
    readonly bool _turnsBreast = turnsBreast;

    /// <summary>The factor that most rules share: it thickens the whole figure.</summary>
    Vector3 Girth => Size(SourceVarName.Source_HeightAid) * Target(ext_height_aid, 1, 1.3f);

    /// <summary>Bit 4 selects the body, 1 and 2 the left and right breast. The joints are always written.</summary>
    public override void ApplyChange(int flag)
    {
        if (!loaded) return;
        if ((flag & BodyGroup) != 0) ShapeBody();
        if ((flag & LeftBreastGroup) != 0) ShapeBreast(Side.Left);
        if ((flag & RightBreastGroup) != 0) ShapeBreast(Side.Right);
        StretchJoints();
    }

    public override void OnLateUpdate() => Bone(TargetBoneName.Scale_Head)
        ?.Move(y: Place(SourceVarName.Source_Head).Y + Target(ext_neck_length, 0.015f, 0.06f));

    protected override void Bind(Node root, bool withRestPose)
    {
        base.Bind(root, withRestPose);
        NameList.Of<ExtTargetBoneName>().Bind(root, _extTargetBones, withRestPose);
    }

    protected override void ChangeUnmapped(int controlIndex, float value)
    {
        var slider = controlIndex - FirstExtendedControl;
        if (slider >= 0 && slider < _extended.Length) _extended[slider] = value;
    }

    // A lower limb inherits the stretch of the upper one, and so divides by it.
    void StretchJoints()
    {
        var upperArm = Target(ext_arm_upper_length, 0.8f, 1.2f);
        var thigh = Target(ext_leg_length, 0.7f, 1);
        var hand = Target(ext_hand_size, 0.8f, 1.2f) * HandScale;
        var foot = Target(ext_feet_size, 0.8f, 1.2f);

        _extTargetBones[(int)Joint_Waist_01]?.Stretch(y: Target(ext_waist_length, 0.7f, 1.2f));
        foreach (var side in Side.Both)
        {
            Joint(Joint_L_UpperArm, side)?.Stretch(x: upperArm);
            Joint(Joint_L_LowerArm, side)?.Stretch(x: Target(ext_arm_length, 0.7f, 1) / upperArm);
            Joint(Joint_L_Hand, side)?.Scale(hand, HandScale, hand);
            Joint(Joint_L_UpperLeg, side)?.Stretch(y: thigh);
            Joint(Joint_L_LowerLeg, side)?.Stretch(y: Target(ext_leg_low_length, 0.8f, 1.5f) / thigh);
            if (Joint(Joint_L_Heel, side) is { } heel) heel.Scale(heel.initialScale * new Vector3(foot, 1, foot));
        }
    }

    /// <summary>What an extended slider stands for, given its meaning at 0 and at 1. Not clamped.</summary>
    float Target(ExtSourceVarName slider, float atZero, float atOne) =>
        Maths.LerpFree(atZero, atOne, _extended[(int)slider]);

    Vector3 Place(SourceVarName variable) => sourceVars[(int)variable].position;

    Vector3 Angles(SourceVarName variable) => sourceVars[(int)variable].rotation;

    Vector3 Size(SourceVarName variable) => sourceVars[(int)variable].scale;

    CustomBoneInfo? Bone(TargetBoneName name) => targetBones[(int)name];

    // In both lists of bones a right limb directly follows its left twin.
    CustomBoneInfo? Bone(TargetBoneName left, Side side) => Bone(side.Of(left, left + 1));

    CustomBoneInfo? Joint(ExtTargetBoneName left, Side side) => _extTargetBones[(int)side.Of(left, left + 1)];

    /// <param name="Sign">The rules are written for the left; this factor mirrors them.</param>
    readonly record struct Side(float Sign)
    {
        public static readonly Side Left = new(1), Right = new(-1);
        public static readonly Side[] Both = [Left, Right];

        public T Of<T>(T left, T right) => Sign > 0 ? left : right;

        public Vector3 Mirror(Vector3 place) => place with { X = place.X * Sign };
    }
}
