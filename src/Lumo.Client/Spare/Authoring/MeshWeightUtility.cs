namespace Lumo;

/// <summary>Gives some bones more hold on the shared mesh of its skin. The weights are not normalised again.</summary>
public class MeshWeightUtility : Component
{
    public string targetBoneNameContains = "bust";
    public float weightDelta = 0.01f;

    public void UpdateMeshWeight()
    {
        if (string.IsNullOrEmpty(targetBoneNameContains))
        {
            EngineLog.Warn("UpdateMeshWeight won't execute because targetBoneNameContains is null");
            return;
        }

        var skin = Get<SkinRenderer>()!;
        foreach (ref var weights in skin.Mesh!.Weights.AsSpan())
        {
            weights.WeightA += Gain(weights.A);
            weights.WeightB += Gain(weights.B);
            weights.WeightC += Gain(weights.C);
            weights.WeightD += Gain(weights.D);
        }

        skin.Mesh.Apply();

        float Gain(int bone) => IsTarget(skin.Bones.ElementAtOrDefault(bone)) ? weightDelta : 0;
    }

    bool IsTarget(Node? bone) => bone && bone.Name.Contains(targetBoneNameContains);
}
