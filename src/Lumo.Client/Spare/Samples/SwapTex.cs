/*
 * Compares the chosen name with the last one seen in each frame, and swaps the material arrays
 * when they differ.
 */
namespace Lumo;

/// <summary>Changes between its renderer's own materials and others whenever another set is chosen.</summary>
public class SwapTex : Component
{
    public Material[] m_Materials = [];

    /// <summary>
    /// Null while the renderer has its own materials, so it also tells which way the next swap
    /// goes.
    /// </summary>
    Material[]? _oldMaterials;
    string _oldScenes = ChangeMaterial.Classic;

    protected override void OnFrame()
    {
        if (_oldScenes == ChangeMaterial.Chosen) return;
        _oldScenes = ChangeMaterial.Chosen;
        if (m_Materials.Length == 0) return;

        var renderer = Get<Renderer>()!;
        if (_oldMaterials == null)
        {
            _oldMaterials = renderer.SharedMaterials;
            renderer.SharedMaterials = m_Materials;
        }
        else
        {
            renderer.SharedMaterials = _oldMaterials;
            _oldMaterials = null;
        }
    }
}
