/*
 * Gathers the matching materials once at the start, takes the first one's emission colour as the
 * base for all of them, and writes the scaled colour back each frame. Objects or names added later
 * are not picked up.
 */
namespace Lumo;

/// <summary>Drives the glow of the named materials on some objects.</summary>
public class EmissionHelper : Component
{
    static readonly int emissionID = Material.PropertyId("_EmissionColor");

    public List<string> materialNames = [];

    /// <summary>In stops: 1 doubles the glow, -1 halves it.</summary>
    public float emissionIntensity;

    public List<SceneObject> emissionObjects = [];

    readonly List<Material> _materials = [];
    Color _emissionColor;

    protected override void OnStarted()
    {
        // Only materials whose name carries this suffix match; a shared asset under the plain name
        // stays untouched.
        var ownCopies = materialNames.Select(name => $"{name} (Instance)").ToHashSet();
        _materials.AddRange(emissionObjects
            .SelectMany(obj => obj.OrNull()?.Get<MeshRenderer>().OrNull()?.Materials ?? [])
            .Where(material => material && ownCopies.Contains(material.Name)));
        if (_materials.Count > 0) _emissionColor = _materials[0].GetColor(emissionID);
    }

    protected override void OnFrame()
    {
        // Scaling starts from the stored base, so the gain does not pile up over frames: an
        // intensity of 2 gives 4 times the base.
        var gain = float.Exp2(emissionIntensity);
        var glow = new Color(_emissionColor.R * gain, _emissionColor.G * gain, _emissionColor.B * gain);
        foreach (var material in _materials) material.SetColor(emissionID, glow);
    }
}
