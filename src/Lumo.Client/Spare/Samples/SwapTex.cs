namespace Lumo;

/// <summary>Changes between its renderer's own materials and others whenever another set is chosen.</summary>
public class SwapTex : Component
{
    public Material[] m_Materials = [];

    Material[]? m_oldMaterials;
    string m_oldScenes = ChangeMaterial.Classic;

    protected override void OnFrame()
    {
        if (m_oldScenes == ChangeMaterial.Chosen) return;
        m_oldScenes = ChangeMaterial.Chosen;
        if (m_Materials.Length == 0) return;

        var renderer = Get<Renderer>()!;
        if (m_oldMaterials == null)
        {
            m_oldMaterials = renderer.SharedMaterials;
            renderer.SharedMaterials = m_Materials;
        }
        else
        {
            renderer.SharedMaterials = m_oldMaterials;
            m_oldMaterials = null;
        }
    }
}
