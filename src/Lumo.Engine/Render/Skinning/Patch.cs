namespace Lumo.Engine;

/// <summary>Some triangles of a mesh with only the corners that they use, in the order of their first use.</summary>
sealed class Patch
{
    public Patch(Mesh mesh, ReadOnlySpan<int> triangles)
    {
        // Of each vertex of the mesh, counted from 1; 0 for those that it does not use.
        var (numbers, count) = (new int[mesh.Vertices.Length], 0);
        Triangles = NeighboursTogether(triangles[..(triangles.Length / 3 * 3)], numbers.Length);
        foreach (ref var corner in Triangles.AsSpan())
        {
            ref var number = ref numbers[corner];
            if (number == 0) number = ++count;
            corner = number - 1;
        }

        (Corners, var normals) = (new RestCorner[count], mesh.NormalsOrSmooth());
        for (var vertex = 0; vertex < numbers.Length; vertex++)
        {
            if (numbers[vertex] > 0) Corners[numbers[vertex] - 1] = Rest(mesh, vertex, normals[vertex]);
        }
    }

    public RestCorner[] Corners { get; }

    public int[] Triangles { get; }

    /// <inheritdoc cref="Openings.Find"/>
    public int[][] Rings => field ??= Openings.Find(this);

    /// <summary>The same without the triangles on which a mask shows nothing.</summary>
    public Patch Without(Mask mask, Mesh mesh)
    {
        List<int> shown = [];
        for (var i = 0; i < Triangles.Length; i += 3)
        {
            int a = Corners[Triangles[i]].Vertex, b = Corners[Triangles[i + 1]].Vertex;
            var c = Corners[Triangles[i + 2]].Vertex;
            if (!mask.Hides(mesh.Uv[a], mesh.Uv[b], mesh.Uv[c])) shown.AddRange(a, b, c);
        }

        return new Patch(mesh, [.. shown]);
    }

    /// <summary>
    /// Spreads from corner to corner: a driver remembers only the last corners that it has worked out. Pieces that do
    /// not touch keep their order.
    /// </summary>
    static int[] NeighboursTogether(ReadOnlySpan<int> triangles, int vertexCount)
    {
        // The uses of each vertex as a chain, counted from 1.
        var (lastUse, useBefore) = (new int[vertexCount], new int[triangles.Length]);
        for (var i = 0; i < triangles.Length; i++)
        {
            (useBefore[i], lastUse[triangles[i]]) = (lastUse[triangles[i]], i + 1);
        }

        var (sorted, taken) = (new int[triangles.Length], new bool[triangles.Length / 3]);
        for (int count = 0, next = 0, seed = 0; count < sorted.Length;)
        {
            var vertex = next < count ? sorted[next++] : triangles[seed++];
            for (ref var use = ref lastUse[vertex]; use > 0; use = useBefore[use - 1])
            {
                var triangle = (use - 1) / 3;
                if (taken[triangle]) continue;
                taken[triangle] = true;
                triangles.Slice(triangle * 3, 3).CopyTo(sorted.AsSpan(count));
                count += 3;
            }
        }

        return sorted;
    }

    static RestCorner Rest(Mesh mesh, int vertex, Vector3 normal)
    {
        var w = vertex < mesh.Weights.Length && mesh.Poses.Length > 0 ? mesh.Weights[vertex] : default;
        Span<float> shares = [w.WeightA, w.WeightB, w.WeightC, w.WeightD];
        Span<int> bones = [w.A, w.B, w.C, w.D];
        shares.Sort(bones);
        foreach (ref var bone in bones) bone = Math.Clamp(bone, 0, Math.Max(mesh.Poses.Length - 1, 0));
        var weak = new Vector3(shares[2], shares[1], shares[0]);
        var sum = Math.Max(Vector3.Sum(weak) + shares[3], 1e-6f);
        var weights = new Vector4(1 - Vector3.Sum(weak) / sum, weak.X / sum, weak.Y / sum, weak.Z / sum);
        return new RestCorner(Corner.Of(mesh, vertex, normal), vertex, weights, bones[3], bones[2], bones[1], bones[0]);
    }

    /// <param name="Vertex">Its number in the mesh.</param>
    /// <param name="Weights">The strongest bone first; they add up to one.</param>
    public readonly record struct RestCorner(Corner Corner, int Vertex, Vector4 Weights, int A, int B, int C, int D);
}
