namespace Lumo;

/// <summary>
/// Copies the spring colliders of another figure's "hit" nodes to the nodes of the same names below its own object.
/// </summary>
public class TransferCollidersInTemplate : Component
{
    public SceneObject? source;

    public void Execute()
    {
        if (!source) return;
        List<Node> theirs = HitNodes(source), own = HitNodes(Object);
        EngineLog.Info($"The source has {theirs.Count} hit nodes, the target {own.Count}.");

        var copied = 0;
        foreach (var node in theirs)
        {
            var collider = node.Get<SpringCollider>();
            var twin = own.Find(other => other.Name == node.Name);
            if (!collider || !twin || twin.Get<SpringCollider>()) continue;
            if (SceneObject.CopyFields(collider, twin.Add<SpringCollider>())) copied++;
        }

        EngineLog.Info($"Transfered {copied} colliders.");
    }

    static List<Node> HitNodes(SceneObject root)
    {
        List<Node> nodes = [];
        root.AllInChildren(nodes);
        return nodes.FindAll(node => node.Name.Contains("hit"));
    }
}
