namespace Lumo;

/// <summary>Circles round the place where it started.</summary>
public class Mover : Component
{
    Vector3 _orig;

    protected override void OnStarted() => _orig = Node.Position;

    protected override void OnFrame()
    {
        var (sin, cos) = Math.SinCos(2 * Clock.Now);
        Node.Position = _orig + new Vector3((float)cos, 0, (float)sin);
    }
}
