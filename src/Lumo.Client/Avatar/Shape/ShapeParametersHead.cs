/*
 * Carries the slider results of a head from the source variables to the bones of the model.
 * ApplyChange walks through the bones, takes the variable at the same index, asks ChannelsOf which
 * of its axes count and lets Write pass those on. Shut then moves the lid points between their
 * slider height and their rest height. ApplyChange writes the open height to the same points, so
 * Shut has to come after it for a closed eye to stay closed.
 */
using static Lumo.Character.ShapeParametersHead.Channels;
using static Lumo.Character.ShapeParametersHead.TargetBoneName;

namespace Lumo.Character;

/// <summary>
/// The shape set of a head: every bone takes some channels of the source variable with its own index.
/// </summary>
public abstract class ShapeParametersHead()
    : ShapeParametersBase(NameList.Of<SourceVarName>(), NameList.Of<TargetBoneName>(), "head", "_json")
{
    /// <summary>As the keyframe tables and mappings spell them.</summary>
    public enum SourceVarName
    {
        /// <summary>
        /// Must keep step with TargetBoneName, member for member, since ApplyChange uses one index
        /// for both. Spelling plays no part in that: Source_FaceUpperMaser and
        /// Joint_FaceUpperMaster belong together because both are 1.
        /// </summary>
        Source_HeadBasis, Source_FaceUpperMaser, Source_NoseMid00, Source_SkullAll, Source_MandibleAll,
        Source_MandiblePart, Source_L_CheekFr, Source_R_CheekFr, Source_LowerJawBack, Source_L_LowerJawS,
        Source_R_LowerJawS, Source_LowerJawMaster, Source_LowerJawEndBase, Source_NoseTip02, Source_NoseTip00,
        Source_NoseMid02, Source_CheekFrMaster, Source_L_CheekFrS, Source_R_CheekFrS, Source_L_EyeMaster01,
        Source_R_EyeMaster01, Source_NoseMid01, Source_L_EyeMaster02, Source_R_EyeMaster02, Source_EyeMaster_,
        Source_L_Orbit01S, Source_R_Orbit01S, Source_L_Orbit05S, Source_R_Orbit05S, Source_L_Orbit02S,
        Source_R_Orbit02S, Source_L_Orbit03S, Source_R_Orbit03S, Source_L_Orbit04S, Source_R_Orbit04S,
        Source_L_Orbit08S, Source_R_Orbit08S, Source_L_Orbit07S, Source_R_Orbit07S, Source_L_Orbit06S,
        Source_R_Orbit06S, Source_L_EyeBrowMaster01, Source_R_EyeBrowMaster01, Source_L_EyeBrowMidS,
        Source_R_EyeBrowMidS, Source_L_EyeBrowTipS, Source_R_EyeBrowTipS, Source_L_EarMaster, Source_R_EarMaster,
        Source_L_EarUpper, Source_R_EarUpper, Source_L_EarLower, Source_R_EarLower, Source_JawMasterAll, Source_L_Jaw,
        Source_R_Jaw, Source_JawMasterRx, Source_Jawupper, Source_JawLower, Source_L_Eye, Source_R_Eye,
    }

    /// <summary>As the models spell them.</summary>
    public enum TargetBoneName
    {
        Joint_HeadBasis, Joint_FaceUpperMaster, Joint_NoseMid00, Joint_SkullAll, Joint_MandibleAll,
        Joint_MandiblePart, Joint_L_CheekFr, Joint_R_CheekFr, Joint_LowerJawBack, Joint_L_LowerJawS,
        Joint_R_LowerJawS, Joint_LowerJawMaster, Joint_LowerJawEndBase, Joint_NoseTip02, Joint_NoseTip00,
        Joint_NoseMid02, Joint_CheekFrMaster, Joint_L_CheekFrS, Joint_R_CheekFrS, Joint_L_EyeMaster01,
        Joint_R_EyeMaster01, Joint_NoseMid01, Joint_L_EyeMaster02, Joint_R_EyeMaster02, Joint_EyeMaster_,
        /// <summary>
        /// The orbit numbers do not run in order (01, 05, 02, 03, 04, 08, 07, 06), so a point has
        /// to be named and not counted out.
        /// </summary>
        Joint_L_Orbit01S, Joint_R_Orbit01S, Joint_L_Orbit05S, Joint_R_Orbit05S, Joint_L_Orbit02S, Joint_R_Orbit02S,
        Joint_L_Orbit03S, Joint_R_Orbit03S, Joint_L_Orbit04S, Joint_R_Orbit04S, Joint_L_Orbit08S, Joint_R_Orbit08S,
        Joint_L_Orbit07S, Joint_R_Orbit07S, Joint_L_Orbit06S, Joint_R_Orbit06S, Joint_L_EyeBrowMaster01,
        Joint_R_EyeBrowMaster01, Joint_L_EyeBrowMidS, Joint_R_EyeBrowMidS, Joint_L_EyeBrowTipS, Joint_R_EyeBrowTipS,
        Joint_L_EarMaster, Joint_R_EarMaster, Joint_L_EarUpper, Joint_R_EarUpper, Joint_L_EarLower, Joint_R_EarLower,
        Joint_JawMasterAll, Joint_L_Jaw, Joint_R_Jaw, Joint_JawMasterRx, Joint_Jawupper, Joint_JawLower, Joint_L_Eye,
        Joint_R_Eye,
    }

    /// <summary>Position, rotation and scale by axis.</summary>
    [Flags]
    internal enum Channels { None = 0, Px = 1, Py = 2, Pz = 4, Rx = 8, Ry = 16, Rz = 32, Sx = 64, Sy = 128, Sz = 256 }

    /// <summary>The points of the upper and of the lower lid, of each eye.</summary>
    static readonly TargetBoneName[][] Lids =
    [
        [Joint_L_Orbit02S, Joint_L_Orbit03S, Joint_L_Orbit04S, Joint_L_Orbit06S, Joint_L_Orbit07S, Joint_L_Orbit08S],
        [Joint_R_Orbit02S, Joint_R_Orbit03S, Joint_R_Orbit04S, Joint_R_Orbit06S, Joint_R_Orbit07S, Joint_R_Orbit08S],
    ];

    /// <summary>The head has no groups, so the flag is not read.</summary>
    public override void ApplyChange(int flag)
    {
        // Nothing here remembers a call that comes too early; the shape has to be applied again
        // after loading.
        if (!loaded) return;
        for (var i = 0; i < targetBones.Length; i++)
        {
            // A bone that was not found is null and is passed over; the others keep their index.
            if (targetBones[i] is { } bone) Write(bone, sourceVars[i], ChannelsOf((TargetBoneName)i));
        }
    }

    /// <summary>Lids are made to meet at rest: sliders move them only as far as the eye is open.</summary>
    /// <param name="eye">0 is the left one.</param>
    internal void Shut(int eye, float share)
    {
        // An eye other than 0 or 1 fails here, as Lids has just two rows.
        foreach (var lid in Lids[eye])
        {
            // The open height comes from the variable, not from the bone, so repeated calls do not
            // add up. It is the height that ApplyChange writes, as these points take Py.
            var (bone, open) = (targetBones[(int)lid], sourceVars[(int)lid].position.Y);
            // A share of 0 gives the slider height and 1 the rest height; values beyond are
            // clamped. With 0.02 open and 0.01 at rest, a share of 0.25 gives 0.0175.
            bone?.Move(y: Maths.Lerp(open, bone.initialPos.Y, Maths.Clamp01(share)));
        }
    }

    /// <summary>
    /// Position axes without a channel are passed as null, whereas Turn and Scale get a neutral
    /// value for them. Joint_NoseMid01, with Py | Rx, leads to Move(null, p.Y, null) and Turn(r.X,
    /// 0, 0), and to no Scale.
    /// </summary>
    static void Write(CustomBoneInfo bone, CustomVarInfo source, Channels channels)
    {
        var (p, r, s) = (source.position, source.rotation, source.scale);
        bone.Move(If(Px, p.X), If(Py, p.Y), If(Pz, p.Z));
        // Without the test, a bone that has no rotation channel would be turned to 0, 0, 0.
        if (Any(Rx | Ry | Rz)) bone.Turn(If(Rx, r.X) ?? 0, If(Ry, r.Y) ?? 0, If(Rz, r.Z) ?? 0);
        // The neutral factor is 1, since 0 would flatten the bone: Joint_L_EyeMaster02 gets s.X,
        // s.Y and 1.
        if (Any(Sx | Sy | Sz)) bone.Scale(If(Sx, s.X) ?? 1, If(Sy, s.Y) ?? 1, If(Sz, s.Z) ?? 1);

        // One common bit is enough, so this serves for a group of channels as well as for a single
        // one.
        bool Any(Channels these) => (channels & these) != 0;

        float? If(Channels channel, float value) => Any(channel) ? value : null;
    }

    /// <summary>
    /// The channels do not follow from the names: Joint_JawMasterRx takes Pz and no rotation. Left
    /// and right twins share an arm, so a change holds for both sides. Only the two eye joints fall
    /// through to None; for them Write passes three nulls to Move and does nothing else. A new bone
    /// without an arm would likewise ignore its sliders.
    /// </summary>
    static Channels ChannelsOf(TargetBoneName bone) => bone switch
    {
        Joint_HeadBasis or Joint_MandiblePart => Sx,
        Joint_FaceUpperMaster or Joint_MandibleAll or Joint_NoseTip02 or Joint_NoseMid02 or Joint_EyeMaster_
            or Joint_JawMasterRx or Joint_Jawupper or Joint_JawLower => Pz,
        Joint_NoseMid00 or Joint_NoseTip00 or Joint_JawMasterAll => Py | Pz,
        Joint_SkullAll or Joint_LowerJawBack => Py | Sx | Sy | Sz,
        Joint_L_CheekFr or Joint_R_CheekFr => Px | Pz | Sx,
        Joint_L_LowerJawS or Joint_R_LowerJawS => Pz | Sz,
        Joint_LowerJawMaster or Joint_LowerJawEndBase => Py | Pz | Sx,
        Joint_CheekFrMaster or Joint_L_Orbit05S or Joint_R_Orbit05S or Joint_L_Orbit02S or Joint_R_Orbit02S
            or Joint_L_Orbit03S or Joint_R_Orbit03S or Joint_L_Orbit04S or Joint_R_Orbit04S or Joint_L_Orbit08S
            or Joint_R_Orbit08S or Joint_L_Orbit07S or Joint_R_Orbit07S or Joint_L_Orbit06S or Joint_R_Orbit06S
            or Joint_L_EarLower or Joint_R_EarLower => Py,
        Joint_L_CheekFrS or Joint_R_CheekFrS => Px | Py | Pz,
        Joint_L_EyeMaster01 or Joint_R_EyeMaster01 => Py | Rz,
        Joint_NoseMid01 => Py | Rx,
        Joint_L_EyeMaster02 or Joint_R_EyeMaster02 => Px | Sx | Sy,
        Joint_L_Orbit01S or Joint_R_Orbit01S => Px,
        Joint_L_EyeBrowMaster01 or Joint_R_EyeBrowMaster01 => Px | Py | Pz | Rz,
        Joint_L_EyeBrowMidS or Joint_R_EyeBrowMidS or Joint_L_EyeBrowTipS or Joint_R_EyeBrowTipS => Rz,
        Joint_L_EarMaster or Joint_R_EarMaster => Ry | Rz | Sx | Sy | Sz,
        Joint_L_EarUpper or Joint_R_EarUpper => Px | Py | Sx | Sy | Sz,
        Joint_L_Jaw or Joint_R_Jaw => Px | Py,
        _ => None,
    };
}
