namespace Lumo.Character;

/// <summary>The body: its mesh, whose skin the masks of clothes hide, and what animates it.</summary>
public class CharacterBodyAssetInfo : CharacterAssetInfoBase
{
    static readonly string[] MaskSlots = ["_CMask0", "_CMask1", "_CMask2", "_CMask3", "_CMask4"];

    /// <summary>Shows the mask that the slots have no room for: people wear up to six garments with one.</summary>
    const string SpareMaskSlot = "_CMaskSpare";

    public int maskCount;
    public SkinRenderer? bodyMeshRender;
    public Rig? defaultAvatar;
    public AnimSource? defaultAnimatorController;
    public HandPoser? LeftHandPoser, RightHandPoser;
    public FootGrounder? Grounder;
    public int IdleCount = 4, WalkCount = 4, RunCount = 4, AFKCount = 4;

    // Masks of clothes that are still worn but lost their slot; they return when one gets free.
    readonly List<Texture> _crowdedOut = [];

    public void FindBodyMeshRender()
    {
        if (bodyMeshRender) return;
        bodyMeshRender = Array.Find(skinnedMeshInfos, info => info.key == "body_mesh")?.skinnedMeshRenderer;
        if (bodyMeshRender) return;
        EngineLog.Warn("Cannot find body SkinnedMeshRender. Set one in SkinnedMeshInfo using 'body_mesh' as key");
    }

    /// <summary>Into the first empty slot, or over the last one.</summary>
    public void SetBodyMask(Texture? maskTexture)
    {
        if (!maskTexture || BodyMaterial().OrNull() is not { } material) return;
        var slot = Array.Find(MaskSlots, slot => !material.GetTexture(slot)) ?? MaskSlots[^1];
        if (material.GetTexture(slot).OrNull() is { } former) _crowdedOut.Add(former);
        material.SetTexture(slot, maskTexture);
        material.SetTexture(SpareMaskSlot, _crowdedOut.FirstOrDefault());
    }

    public void RemoveBodyMask(Texture? maskTexture)
    {
        if (!maskTexture || BodyMaterial().OrNull() is not { } material) return;
        _crowdedOut.RemoveAll(mask => mask == maskTexture);
        foreach (var slot in MaskSlots.Where(slot => material.GetTexture(slot) == maskTexture))
        {
            material.SetTexture(slot, _crowdedOut.FirstOrDefault());
            if (_crowdedOut.Count > 0) _crowdedOut.RemoveAt(0);
        }

        material.SetTexture(SpareMaskSlot, _crowdedOut.FirstOrDefault());
    }

    public void ShowBra() => BodyMaterial().OrNull()?.SetFloat("_HideBra", 0);

    public void HideBra() => BodyMaterial().OrNull()?.SetFloat("_HideBra", 1);

    protected override void OnStarted()
    {
        FindBodyMeshRender();
        if (bodyMeshRender) bodyMeshRender.UpdateOffscreen = true;
    }

    Material? BodyMaterial()
    {
        FindBodyMeshRender();
        if (!bodyMeshRender) return null;
        var material = bodyMeshRender.Materials.FirstOrDefault().OrNull();
        if (!material) EngineLog.Warn("Cannot find material on body mesh");
        return material;
    }
}
