/*
 * Names what the body rules work on and fixes where each thing lies in its array. The members are
 * cast to int to index sourceVars, targetBones, _extended and _extTargetBones, and three of the
 * enums also give NameList the names to work with. So the order of the members counts as much as
 * their spelling. Bone and Joint reach a right limb as its left twin plus one, which holds only
 * while such twins stay side by side.
 */
namespace Lumo.Character;

public abstract partial class ShapeParametersBody
{
    /// <summary>As the keyframe tables and mappings spell them.</summary>
    public enum SourceVarName
    {
        /// <summary>
        /// These do not run parallel to the bones: Source_HeightAid is 1, where TargetBoneName has
        /// Scale_L_Hand. A rule has to name both its variable and its bone.
        /// </summary>
        Source_Height, Source_HeightAid, Source_Head, Source_Neck, Source_Spine03, Source_Shoulder,
        Source_L_ShoulderAid03, Source_R_ShoulderAid03, Source_L_ArmAid03, Source_R_ArmAid03, Source_Arm02,
        Source_Arm03Blend01, Source_Arm03Blend02, Source_ForeArm01, Source_ForeArm02Blend01, Source_ForeArm02Blend03,
        Source_ForeArm03, Source_Spine02, Source_Spine02AidBerry, Source_Spine01, Source_Belly, Source_Waist01,
        /// <summary>
        /// Plus one does not lead from left to right here: Source_L_Thigh01 is followed by
        /// Source_L_Thigh01Aid.
        /// </summary>
        Source_Waist02, Source_Hip, Source_L_Thigh01, Source_L_Thigh01Aid, Source_R_Thigh01, Source_R_Thigh01Aid,
        Source_L_Thigh02Blend01, Source_L_Thigh02Blend03, Source_R_Thigh02Blend01, Source_R_Thigh02Blend03,
        Source_L_Thigh03, Source_R_Thigh03, Source_L_UpperLeg, Source_R_UpperLeg, Source_L_LowerLeg,
        Source_R_LowerLeg02, Source_Foot, Source_Dan, Source_BreastTransY, Source_Breast00Aid03ScaleZ,
        Source_Breast00Aid02ScaleZ, Source_L_BreastRY, Source_BreastRX, Source_Breast01Size, Source_L_BreastTransX,
        Source_Breast02Size, Source_BreastTransZ, Source_Breast03Size, Source_Breast01Shape1, Source_Breast02Shape1,
        Source_Breast03Shape1, Source_BreastShape1, Source_HitBreastShape2, Source_Nipple01, Source_Nipple01Size,
        Source_DefineNipple01Size, Source_Nipple02Size, Source_Nipple015Size, Source_Nipple02, Source_NippleAccStand,
        /// <summary>
        /// Of the breast variables only RY and TransX come for each side, and the right ones stand
        /// far behind the left ones.
        /// </summary>
        Source_NippleAccSize, Source_R_BreastRY, Source_R_BreastTransX, Source_HitHipshape1, Source_HitHipshape2,
        Source_HitHipshape3, Source_HitHipshape4, Source_HitHipshape5, Source_HitHipshape6, Source_HitWaistShape1,
        Source_HitWaistShape2, Source_HitWaistShape3, Source_HitSpineTYShape, Source_HitWaistShape4,
        Source_HitWaistShape5, Source_HitBellyShape, Source_HitBellyShape2, Source_HitBellyShape3,
        Source_HitSpine02Shape1, Source_HitSpine02Shape2, Source_HitSpine02Shape3, Source_HitShoulderShape1,
        Source_HitShoulderShape2, Source_HitShoulderShape3, Source_HitArmShape2, Source_HitArmShape3,
        /// <summary>
        /// Other variables stand among the skirt pairs as far as Source_SkirtHip, so the place of a
        /// pair cannot be reckoned from its number.
        /// </summary>
        Source_HitArmShape4, Source_HitSpine01Shape1, Source_HitSpine01Shape2, Source_Skirt00_00, Source_Skirt00_01,
        Source_Skirtberry, Source_SkirtThigh01ScaleZ, Source_Skirt01_00, Source_Skirt01_01, Source_SkirtThigh01ScaleX,
        Source_Skirt02_00, Source_Skirt02_01, Source_SkirtHip, Source_Skirt03_00, Source_Skirt03_01,
        Source_Skirt04_00, Source_Skirt04_01, Source_Skirt05_00, Source_Skirt05_01, Source_Skirt06_00,
        Source_Skirt06_01, Source_Skirt07_00, Source_Skirt07_01,
    }

    /// <summary>As the models spell them. A model need not have them all.</summary>
    public enum TargetBoneName
    {
        /// <summary>
        /// Scale_L_Hand is 1 and Scale_R_Hand is 2, as Bone(left, side) needs. A name put between
        /// such twins would send the right side's values to the wrong bone without any error.
        /// </summary>
        Node_Height, Scale_L_Hand, Scale_R_Hand, Scale_Head, Scale_Neck, Scale_UpperChest, Scale_L_Shoulder_02,
        Scale_R_Shoulder_02, Scale_L_UpperArm_01, Scale_R_UpperArm_01, Scale_L_UpperArm_02, Scale_R_UpperArm_02,
        Scale_L_UpperArm_03, Scale_R_UpperArm_03, Scale_L_CoreElbow, Scale_R_CoreElbow, Scale_L_LowerArm,
        /// <summary>
        /// Twins are matched by place, not by spelling: Scale_L_Wirst + 1 is Scale_R_Wrist.
        /// </summary>
        Scale_R_LowerArm, Scale_L_Wirst, Scale_R_Wrist, Scale_Chest, Scale_Spine, Scale_Waist_01, Scale_Waist_02,
        Scale_L_Hip, Scale_R_Hip, Scale_L_UpperLeg_01, Scale_R_UpperLeg_01, Scale_L_UpperLeg_02, Scale_R_UpperLeg_02,
        Scale_L_UpperLeg_03, Scale_R_UpperLeg_03, Scale_L_LowerLeg_01, Scale_R_LowerLeg_01, Scale_L_LowerLeg_02,
        /// <summary>
        /// From Scale_L_Breast_00 on, 14 left bones come in a block, then the 14 right ones in the
        /// same order. A twin is thus 14 places on, while plus one would give Define_L_Breast_01.
        /// </summary>
        Scale_R_LowerLeg_02, Scale_L_LowerLeg_03, Scale_R_LowerLeg_03, cf_d_kokan, Scale_L_Breast_00,
        Define_L_Breast_01, Define_L_Breast_02, Define_L_Breast_03, Scale_L_Breast_01, Scale_L_Breast_02,
        Scale_L_Areola03, Hit_L_Breast_02, Define_L_Areola01, Scale_L_Areola01_, Scale_L_Areola025, Scale_L_Areola015,
        Scale_L_Areola02_, Scale_L_AreolaAcc, Scale_R_Breast_00, Define_R_Breast_01, Define_R_Breast_02,
        Define_R_Breast_03, Scale_R_Breast_01, Scale_R_Breast_02, Scale_R_Areola03, Hit_R_Breast_02,
        Define_R_Areola01, Scale_R_Areola01_, Scale_R_Areola025, Scale_R_Areola015, Scale_R_Areola02_,
        Scale_R_AreolaAcc, Hit_L_Hip, Hit_R_Hip, Hit_WaistUp, Hit_Belly, Hit_ChestUP, Hit_L_Shoulder, Hit_R_Shoulder,
        Hit_L_UpperArm, Hit_R_UpperArm, Hit_Spine, Define_SkirtTop, Define_Skirt00, Define_Skirt01, Define_Skirt02,
        Define_Skirt03, Define_Skirt04, Define_Skirt05, Define_Skirt06, Define_Skirt07,
    }

    /// <summary>The sliders from 44 on, which follow fixed rules instead of tables.</summary>
    public enum ExtSourceVarName
    {
        /// <summary>
        /// The value is the control index less 44 and the place in _extended, so a new member needs
        /// a start value there, or Target would read past the end. For example ext_waist_length is
        /// 6, control 50; it starts at 0.6, which gives 0.7 + 0.5 * 0.6 = 1, an unstretched waist.
        /// </summary>
        ext_height, ext_height_aid, ext_head_size, ext_neck_size, ext_arm_length, ext_leg_length, ext_waist_length,
        ext_leg_low_length, ext_neck_length, ext_shoulder_width, ext_shoulder_height, ext_collarbone_height,
        ext_arm_upper_length, ext_hand_size, ext_feet_size,
    }

    /// <summary>The joints that those sliders stretch.</summary>
    public enum ExtTargetBoneName
    {
        Joint_L_UpperArm, Joint_R_UpperArm, Joint_L_LowerArm, Joint_R_LowerArm, Joint_L_Hand, Joint_R_Hand,
        /// <summary>
        /// Joint_Root and Joint_Waist_01 have no twin and must not be passed to Joint with a side.
        /// </summary>
        Joint_L_UpperLeg, Joint_R_UpperLeg, Joint_L_Heel, Joint_R_Heel, Joint_Root, Joint_Waist_01, Joint_L_LowerLeg,
        Joint_R_LowerLeg, Joint_L_Toes, Joint_R_Toes,
    }
}
