using System.Text.Json;
using static Lumo.Character.CustomVarData;
using static Lumo.Character.ShapeParametersBase;

namespace Lumo.Character;

/// <summary>
/// For authors: re-bases a keyframe file on the model that carries this component. The middle keyframe becomes the
/// model's pose, and every other one keeps its distance from the middle.
/// </summary>
public abstract class ShapeExtractor : Component
{
    const int Middle = 12;

    public TextAsset? originalData;

    /// <summary>Below the data folder.</summary>
    protected abstract string OutputFile { get; }

    private protected abstract NameList Variables { get; }

    private protected abstract NameList Bones { get; }

    public void ExtractData()
    {
        if (originalData == null) return;

        var bones = new CustomBoneInfo?[Bones.Count];
        Bones.Bind(Node, bones, withRestPose: false, inactive: false);
        var pose = CustomVarInfo.Many(Variables.Count);
        foreach (var (index, bound) in bones.Index())
        {
            if (bound != null) ReadBone(index, bound.bone, pose);
        }

        try
        {
            WriteTable(OutputFile, Rebased(ReadEntries(originalData.Text), pose).ToList());
        }
        catch (JsonException fault)
        {
            EngineLog.Warn(fault.Message, this);
        }
    }

    /// <summary>Notes in the pose what this bone tells of the source variables.</summary>
    protected abstract void ReadBone(int index, Node bone, CustomVarInfo[] pose);

    /// <summary>False for variables whose table is passed on unchanged.</summary>
    protected virtual bool FollowsPose(int variable) => true;

    IEnumerable<CustomVarDataEntry> Rebased(List<CustomVarDataEntry> entries, CustomVarInfo[] pose)
    {
        foreach (var entry in entries)
        {
            if (Variables.IndexOf(entry.name) is not { } index) continue;
            if (FollowsPose(index)) Rebase(entry, pose[index]);
            yield return entry;
        }
    }

    static void Rebase(CustomVarDataEntry entry, CustomVarInfo pose)
    {
        if (entry.data is not { Count: > Middle }) throw new JsonException($"{entry.name} has no middle keyframe.");

        var middle = entry.data[Middle];
        entry.data = entry.data.ConvertAll(key => new CustomVarDataVectors
        {
            pos = pose.position + (key.pos - middle.pos),
            rot = pose.rotation + (key.rot - middle.rot),
            scale = pose.scale + (key.scale - middle.scale),
        });
    }
}
