namespace Lumo.Character;

/// <summary>Sits on a hat with a wide brim, and keeps raised arms out of it.</summary>
public class Brim : Component
{
    public float radius;

    BodySolver? _body;

    protected override void OnLate()
    {
        _body = _body.OrNull() ?? InParents<CharacterAssetController>().OrNull()?.GetGrounder().OrNull()?.Solver;
        _body.OrNull()?.Brim = radius;
    }
}
