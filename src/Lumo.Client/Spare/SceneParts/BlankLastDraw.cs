namespace Lumo;

/// <summary>Keeps its object drawn over its siblings.</summary>
public class BlankLastDraw : Component
{
    protected override void OnEnabled() => Node.MoveLast();

    protected override void OnLate() => Node.MoveLast();
}
