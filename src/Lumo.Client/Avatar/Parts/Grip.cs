namespace Lumo.Character;

/// <summary>
/// Sits on what a hand holds, and closes the fingers around it while the arm hangs. A raised hand may make a sign.
/// </summary>
public class Grip : Component
{
    /// <summary>How far a forearm points down where the fingers begin to close, and are closed.</summary>
    const float Level = 0.1f, Hanging = 0.4f;

    HandPoser? _hand;
    Node? _shape;

    protected override void OnStarted()
    {
        _hand = InParents<HandPoser>();
        if (_hand == null) return;
        var side = _hand.Name.Contains("_L_") ? "leftHandTarget" : "rightHandTarget";
        _shape = Assets.Load<SceneObject>("HandTarget")!.Node.Find(side);
    }

    protected override void OnLate()
    {
        // A hand that holds somebody else's is closed already.
        if (_hand == null || (_hand.PoseRoot && _hand.PoseRoot != _shape)) return;
        var forearm = _hand.Node.Position - _hand.Node.Parent!.Position;
        _hand.PoseRoot = _shape;
        _hand.Weight = Maths.Share(Level, Hanging, -forearm.Y / forearm.Length());
    }

    protected override void OnDisabled()
    {
        if (_hand && _hand.PoseRoot == _shape) (_hand.PoseRoot, _hand.Weight) = (null, 0);
    }
}
