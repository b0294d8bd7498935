using Orvin.Foundation.Common;

namespace Utilities;

/// <summary>Moves, resets, finds and clears nodes. What is destroyed here is gone at the end of the frame.</summary>
public static class SceneObjectUtil
{
    /// <summary>
    /// The child and all below it take the parent's layer. Without a reset it stays where it is in the world.
    /// </summary>
    public static void AddChild(
        SceneObject parent, SceneObject child, bool resetTransform = true, bool inheritHideFlagsFromParent = false)
    {
        child.Node.SetParent(parent.Node, keepWorld: !resetTransform);
        ChangeAllChildrenLayer(child, parent.Layer);
        if (inheritHideFlagsFromParent) child.Hidden = parent.Hidden;
        if (resetTransform) ResetTransform(child);
    }

    public static void ChangeAllChildrenLayer(SceneObject obj, int layer) =>
        Utility.SetLayerRecursively(obj.Node, layer);

    public static void ResetTransform(Node node, bool resetScale, bool resetLocalPostion, bool resetRotation)
    {
        if (resetScale) node.LocalScale = Vector3.One;
        if (resetLocalPostion) node.LocalPosition = Vector3.Zero;
        if (resetRotation) node.LocalRotation = Quaternion.Identity;
    }

    public static void ResetTransform(SceneObject obj) => ResetTransform(obj.Node, true, true, true);

    /// <summary>Destroys the object; its parent loses the child at once.</summary>
    public static void RemoveFromParent(SceneObject obj)
    {
        obj.Node.SetParent(null, keepWorld: true);
        EngineObject.Destroy(obj);
    }

    public static void RemoveAllChildren(SceneObject? obj) => RemoveAllChildren(obj.OrNull()?.Node);

    public static void RemoveAllChildren(Node? node)
    {
        if (!node) return;
        for (var left = node.Count; left > 0 && node.Count > 0; left--) RemoveFromParent(node.Child(0).Object);
    }

    /// <summary>They still count as children until the end of the frame.</summary>
    public static void DestroySceneObjectChildren(SceneObject obj)
    {
        for (var i = obj.Node.Count - 1; i >= 0; i--) EngineObject.Destroy(obj.Node.Child(i).Object);
    }

    public static void DestroySceneObject(SceneObject? obj) => EngineObject.Destroy(obj);

    /// <summary>An error of the action is logged and the next child still has its turn.</summary>
    public static void ForEachChild(Node node, Action<Node> action)
    {
        for (var i = 0; i < node.Count; i++) Loop.Guard(() => action(node.Child(i)), node);
    }

    /// <summary>Follows names separated by "/"; empty ones are skipped.</summary>
    public static SceneObject? GetChildByName(SceneObject? parent, string path)
    {
        var node = parent.OrNull()?.Node;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries)) node = node.OrNull()?.Find(name);
        return node.OrNull()?.Object;
    }

    /// <summary>Depth 0 looks at the children alone, 1 also at theirs.</summary>
    public static Node? FindDeepChild(Node aParent, string aName, int depth)
    {
        var found = aParent.Find(aName);
        for (var i = 0; !found && depth > 0 && i < aParent.Count; i++)
        {
            found = FindDeepChild(aParent.Child(i), aName, depth - 1);
        }
        return found;
    }

    public static string GetSceneObjectPath(SceneObject? obj) => obj ? obj.Path : "";

    public static string GetSceneObjectPath(Node? node) => node ? node.Object.Path : "";

    /// <summary>Depth first, beginning with the node itself.</summary>
    public static Node? GetTransformInChilden(Node node, string childName)
    {
        var found = node.Name == childName ? node : null;
        for (var i = 0; !found && i < node.Count; i++) found = GetTransformInChilden(node.Child(i), childName);
        return found;
    }

    public static void CloneTransform(Node from, Node to, bool includeParent)
    {
        if (includeParent) to.SetParent(from.Parent, keepWorld: true);
        (to.LocalScale, to.LocalRotation, to.LocalPosition) = (from.LocalScale, from.LocalRotation, from.LocalPosition);
    }
}
