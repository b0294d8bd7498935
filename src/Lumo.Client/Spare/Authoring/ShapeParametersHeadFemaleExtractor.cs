using static Lumo.Character.ShapeParametersBase;
using static Lumo.Character.ShapeParametersHead;

namespace Lumo.Character;

public class ShapeParametersHeadFemaleExtractor : ShapeExtractor
{
    protected override string OutputFile => "Data/NewFemaleHeadData.txt";

    private protected override NameList Variables => NameList.Of<SourceVarName>();

    private protected override NameList Bones => NameList.Of<TargetBoneName>();

    protected override void ReadBone(int index, Node bone, CustomVarInfo[] pose)
    {
        if (index < (int)TargetBoneName.Joint_JawLower)
            pose[index] = new() { position = bone.LocalPosition, rotation = bone.LocalAngles, scale = bone.LocalScale };
    }
}
