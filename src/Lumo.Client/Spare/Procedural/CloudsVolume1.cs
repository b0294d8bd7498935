namespace Lumo;

/// <summary>Draws a bank of clouds as a stack of flat slices round its object.</summary>
public class CloudsVolume1 : Component
{
    /// <summary>Every slice is laid on twice; the density of cloud materials counts on it.</summary>
    const int Coats = 2;

    static readonly int PositionId = Material.PropertyId("_cloudsPosition");
    static readonly int HeightId = Material.PropertyId("_cloudsHeight");

    public int volumeSamples = 50;
    public float volumeSize = 500;
    public Mesh? quadMesh;
    public Material? cloudsMaterial;

    MeshList _slices;

    /// <summary>The distance between two slices.</summary>
    public float volumeOffset => volumeSize / volumeSamples / 2;

    protected override void OnEnabled() =>
        _slices = Orvin.Foundation.Common.Utility.GetOrAddComponent<MeshList>(Object);

    protected override void OnDisabled() => _slices.Places.Clear();

    protected override void OnFrame()
    {
        (_slices.Mesh, _slices.Material) = (quadMesh, cloudsMaterial);
        _slices.Places.Clear();
        cloudsMaterial.OrNull()?.SetFloat(PositionId, Node.Position.Y);
        cloudsMaterial.OrNull()?.SetFloat(HeightId, volumeSize);

        var shape = Matrix4x4.CreateScale(Node.LocalScale) * Matrix4x4.CreateFromQuaternion(Node.Rotation);
        for (var i = 0; i < volumeSamples * Coats; i++)
        {
            var height = volumeOffset * (volumeSamples / 2f - i % volumeSamples);
            _slices.Places.Add(shape with { Translation = Node.Position + Vector3.UnitY * height });
        }
    }
}
