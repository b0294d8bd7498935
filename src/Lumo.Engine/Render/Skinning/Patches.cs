namespace Lumo.Engine;

/// <summary>The parts of a mesh at all levels, ready to be bent by bones.</summary>
sealed class Patches
{
    readonly Patch[] _all;

    public Patches(Mesh mesh)
    {
        Version = mesh.Version;
        _all = new Patch[mesh.HasSoundTriangles() ? mesh.Parts.Length * GpuMesh.Levels : 0];
        for (var i = 0; i < _all.Length; i++)
        {
            var (part, level) = (mesh.Parts[i / GpuMesh.Levels], i % GpuMesh.Levels);
            _all[i] = level == 0 ? new Patch(mesh, mesh.Triangles.AsSpan(part.First, part.Count))
                : part.Coarse is { } coarse ? new Patch(mesh, coarse[level - 1]) : _all[i - 1];
        }
    }

    /// <summary>Of the mesh when they were made.</summary>
    public int Version { get; }

    public int PartCount => _all.Length / GpuMesh.Levels;

    public Patch this[int part, int level] => _all[part * GpuMesh.Levels + level];

    /// <summary>Ahead of their first use. Only near figures are drawn with two sides.</summary>
    public void FindOpenings()
    {
        for (var part = 0; part < PartCount; part++) _ = this[part, 0].Rings;
    }
}
