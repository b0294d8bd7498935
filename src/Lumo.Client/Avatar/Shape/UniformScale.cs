namespace Lumo.Character;

/// <summary>Keeps what hangs on an attachment node from being stretched with the body.</summary>
public class UniformScale : Component
{
    const float Collapsed = 0.001f;

    /// <summary>Gives the node the smallest of its inherited scales on all three axes.</summary>
    public void UpdateScale()
    {
        Node.LocalScale = Vector3.One;
        var inherited = Vector3.Abs(Node.WorldScale);
        var smallest = Math.Min(inherited.X, Math.Min(inherited.Y, inherited.Z));
        if (smallest >= Collapsed) Node.LocalScale = new Vector3(smallest) / inherited;
    }
}
