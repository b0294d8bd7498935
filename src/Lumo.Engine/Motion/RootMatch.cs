namespace Lumo.Engine;

/// <summary>Leads a node to a place while the present state of a layer runs from one share to another.</summary>
sealed class RootMatch(LayerRun layer, Vector3 position, Vector3 weight, float from, float to)
{
    readonly int _entry = layer.Entries;
    readonly double _pass = Math.Floor(layer.Present.Passes - layer.Present.Share + 0.5);
    float _done = Math.Max(from, layer.Present.Share);
    Vector3? _goal;

    /// <summary>Answers whether it goes on.</summary>
    public bool Move(Node node)
    {
        if (layer.Entries != _entry) return false;
        var share = (float)(layer.Present.Passes - _pass);
        if (share < from) return true;

        // Each frame takes its part of the way that is left, so it arrives whatever else has moved the node.
        var goal = _goal ??= node.Position + (position - node.Position) * weight;
        node.Position = Vector3.Lerp(node.Position, goal, share >= to ? 1 : Maths.Share(_done, to, share));
        _done = share;
        return share < to;
    }
}
