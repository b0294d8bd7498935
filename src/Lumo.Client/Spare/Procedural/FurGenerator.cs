/*
 * Builds the fur once at the start: Layer makes a displaced copy of the mesh for each height, the
 * copies are combined into one mesh, and that mesh takes the renderer's place. Later changes to
 * the fields have no effect.
 */
namespace Lumo;

/// <summary>
/// Replaces the object's mesh by shells of it. The second texture coordinate tells the shader each layer's height, 0 to
/// 1.
/// </summary>
public class FurGenerator : Component
{
    public int m_LayerCount;

    /// <summary>In hundredths of a unit.</summary>
    public float furLength;

    public Vector3 gravity = -Vector3.UnitY;
    public float gravityStrength = 0.5f;

    Mesh? _shells;

    public Mesh? mesh
    {
        get => Get<MeshRenderer>()!.Mesh;
        set => Get<MeshRenderer>()!.Mesh = value;
    }

    protected override void OnStarted()
    {
        var baseMesh = mesh;
        if (!baseMesh) return;
        List<Mesh> layers = [];
        // Four layers get the heights 0, 0.25, 0.5 and 0.75; the first lies on the skin itself.
        for (var i = 0; i < m_LayerCount; i++) layers.Add(Layer(baseMesh, (float)i / m_LayerCount));
        mesh = _shells = Mesh.Combine(layers.ConvertAll(layer => (layer, Matrix4x4.Identity)));
        _shells.Name = "Fur Shell";
        layers.ForEach(DestroyNow);
    }

    protected override void OnDestroyed() => Destroy(_shells);

    Mesh Layer(Mesh baseMesh, float height)
    {
        // Combining a single mesh yields a new one, so the edits below spare the base mesh.
        var layer = Mesh.Combine([(baseMesh, Matrix4x4.Identity)]);
        var step = height * furLength * 0.01f;
        for (var i = 0; i < layer.Vertices.Length; i++)
        {
            var normal = layer.Normals[i];
            var hanging = Vector3.Lerp(normal, gravity, gravityStrength);
            // The step is both the distance and the share of the bend, so outer layers droop more
            // than inner ones.
            layer.Vertices[i] += Vector3.Lerp(normal, hanging, Maths.Clamp01(step)) * step;
            layer.Uv2[i] = new Vector2((float)i / layer.Vertices.Length, height);
        }

        return layer;
    }
}
