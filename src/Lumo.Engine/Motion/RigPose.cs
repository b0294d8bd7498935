namespace Lumo.Engine;

/// <summary>A rig found below one animator, and the pose that is mixed for it layer by layer.</summary>
sealed class RigPose
{
    readonly Node?[] _nodes;
    readonly Vector4[] _clip, _layer, _pose;
    readonly Dictionary<string, bool[]> _masks = [];
    Vector3 _layerHips, _hips;

    public RigPose(Rig rig, Node owner)
    {
        Rig = rig;

        // Garments bring copies of the bones: only those below the first hips are the body's.
        var hips = Find(owner, rig.Bones[0]);
        _nodes = Array.ConvertAll(rig.Bones, name => Find(hips ? hips : owner, name));
        for (var above = hips.OrNull()?.Parent; above && above.IsWithin(owner); above = above.Parent)
            Roots.Add(NameIds.Get(above.Name));
        (_clip, _layer, _pose) = (new Vector4[_nodes.Length], new Vector4[_nodes.Length], new Vector4[_nodes.Length]);
    }

    public Rig Rig { get; }

    /// <summary>The names of the nodes above the hips, whose tracks are the root motion.</summary>
    public List<int> Roots { get; } = [];

    public void Begin()
    {
        Rig.Rest.CopyTo(_pose, 0);
        _hips = Rig.HipsPlace;
    }

    /// <summary>Adds a clip to the present layer; the weights of a layer sum to 1.</summary>
    public void Add(AnimClip clip, float share, float weight)
    {
        Sample(clip, share * clip.Length);
        for (var i = 0; i < _layer.Length; i++)
            _layer[i] += _clip[i] * (Vector4.Dot(_layer[i], _clip[i]) < 0 ? -weight : weight);
        _layerHips += weight * (clip.PlaceOf(Rig.HipsName, share) * ScaleOf(clip) ?? Rig.HipsPlace);
    }

    /// <summary>Lays the clips added since the last layer over the pose; with a mask only from that bone on.</summary>
    public void EndLayer(float weight, string? mask)
    {
        var within = mask == null ? null : Within(mask);
        for (var i = 0; i < _pose.Length; i++)
        {
            if (within?[i] == false) continue;
            var over = Vector4.Normalize(_layer[i]).AsQuaternion();
            _pose[i] = (weight < 1 ? Quaternion.Lerp(_pose[i].AsQuaternion(), over, weight) : over).AsVector4();
        }

        if (within?[0] != false) _hips = Vector3.Lerp(_hips, _layerHips, weight);
        Array.Clear(_layer);
        _layerHips = default;
    }

    /// <summary>Calls it in the first pose of a clip, or at rest, and puts all nodes back.</summary>
    public void With(AnimClip? clip, Action measure)
    {
        var (turns, hips) = (Array.ConvertAll(_nodes, TurnOf), _nodes[0].OrNull()?.LocalPosition ?? default);
        try
        {
            Begin();
            if (clip)
            {
                Add(clip, 0, 1);
                EndLayer(1, null);
            }

            Write();
            measure();
        }
        finally
        {
            turns.CopyTo(_pose, 0);
            _hips = hips;
            Write();
        }

        static Vector4 TurnOf(Node? node) => (node ? node.LocalRotation : Quaternion.Identity).AsVector4();
    }

    /// <summary>Hips at half of their height take half of what lifts them from above.</summary>
    public void Lower(float lift) => _hips.Y -= lift * (1 - _hips.Y / Rig.HipsPlace.Y);

    public void Write()
    {
        for (var i = 0; i < _nodes.Length; i++)
        {
            if (_nodes[i] is var node && node) node.LocalRotation = _pose[i].AsQuaternion();
        }

        if (_nodes[0] is var hips && hips) hips.LocalPosition = _hips;
    }

    /// <summary>Longer legs take longer steps.</summary>
    public float ScaleOf(AnimClip clip) => clip.HipsHeight > 0 ? Rig.HipsPlace.Y / clip.HipsHeight : 1;

    void Sample(AnimClip clip, float time)
    {
        Rig.Rest.CopyTo(_clip, 0);
        foreach (var set in clip.Turns)
        {
            var now = set.At(time);
            for (var track = 0; track < set.Names.Length; track++)
            {
                if (Rig.BoneOf(set.Names[track]) is >= 0 and var bone) _clip[bone] = now[track];
            }
        }
    }

    bool[] Within(string mask) => _masks.TryGetValue(mask, out var known) ? known : _masks[mask] = Below(mask);

    bool[] Below(string bone)
    {
        var top = _nodes.ElementAtOrDefault(Array.IndexOf(Rig.Bones, bone));
        return Array.ConvertAll(_nodes, node => node && top && node.IsWithin(top));
    }

    static Node? Find(Node node, string name)
    {
        if (node.Name == name) return node;
        foreach (var child in node.Children)
        {
            if (Find(child, name) is var found && found != null) return found;
        }

        return null;
    }
}
