namespace Lumo.Engine;

/// <summary>Moves the nodes of a prop, which has no rig: whatever a clip has tracks for, found by name.</summary>
sealed class LooseNodes
{
    readonly Dictionary<int, Node> _byName = [];

    public void Write(Node player, AnimClip clip, float share)
    {
        if (clip.Turns.Length + clip.Moves.Length == 0) return;
        if (_byName.Count == 0) Gather(player);
        foreach (var set in clip.Turns)
        {
            var now = set.At(share * clip.Length);
            for (var i = 0; i < set.Names.Length; i++)
            {
                if (_byName.TryGetValue(set.Names[i], out var node))
                    node.LocalRotation = Vector4.Normalize(now[i]).AsQuaternion();
            }
        }

        foreach (var set in clip.Moves)
        {
            var now = set.At(share * clip.Length);
            for (var i = 0; i < set.Names.Length; i++)
            {
                if (_byName.TryGetValue(set.Names[i], out var node)) node.LocalPosition = now[i].AsVector3();
            }
        }
    }

    public void Rebind() => _byName.Clear();

    void Gather(Node node)
    {
        _byName.TryAdd(NameIds.Get(node.Name), node);
        foreach (var child in node.Children) Gather(child);
    }
}
