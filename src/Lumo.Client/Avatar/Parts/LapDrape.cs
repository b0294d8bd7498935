namespace Lumo.Character;

/// <summary>
/// Lays a skirt or a long coat on the thighs while both lie level, as in sitting. That is the blend shape
/// <see cref="Shape"/>; one named "Lap" + X is added as far as <see cref="PartFit"/> has given the garment X.
/// While it hangs, it keeps the hands outside. A skirt gathers in a hug, or it would pass through the other's legs.
/// </summary>
public class LapDrape : Component
{
    public const string Shape = "Lap";

    /// <summary>
    /// What gathers a skirt, from the waist downwards. Only skirts have the last one, in which they no longer spread.
    /// </summary>
    static readonly string[] Gathers = ["UnderTop", "UnderLongTop", "UnderLongCoat"];

    // How far a skirt gathers in a hug.
    const float Hugged = 95;

    // How upright the steeper thigh is where the cloth begins to settle, and where it lies.
    const float Hanging = 0.75f, Lying = 0.35f;

    // Each new weight has the mesh blended anew, so breathing should not change it.
    const float Steps = 16;

    readonly List<(int Shape, int Pressed)> _corrections = [];
    SkinRenderer _skin = null!;
    Node? _left, _right;
    BodySolver? _body;
    int[] _gathers = [];
    int _lap;
    bool _isCoat;

    /// <summary>How much of a skirt's width hands stay out of while it hangs. A cape lies over the arms.</summary>
    float Spread => _gathers[^1] >= 0 ? 1 - _skin.GetShape(_gathers[^1]) / 100 : _isCoat ? 1 : 0;

    protected override void OnStarted()
    {
        _skin = InChildren<SkinRenderer>(inactive: true)!;
        var names = Enumerable.Range(0, _skin.Mesh!.ShapeCount).Select(_skin.Mesh.ShapeName).ToList();
        (_lap, _gathers) = (names.IndexOf(Shape), Array.ConvertAll(Gathers, names.IndexOf));
        _isCoat = Get<CharacterAssetInfoBase>()!.assetTypeKey is CharacterAssetInfoBase.AssetTypeKey.clothesCoat;
        foreach (var (pressed, name) in names.Index())
        {
            if (names.IndexOf(Shape + name) is >= 0 and var shape) _corrections.Add((shape, pressed));
        }
    }

    protected override void OnLate()
    {
        if (!_left || !_right)
        {
            if (InParents<CharacterAssetController>() is var avatar && avatar == null) return;
            _left = avatar.bodyBoneMap.GetValueOrDefault("Joint_L_UpperLeg");
            _right = avatar.bodyBoneMap.GetValueOrDefault("Joint_R_UpperLeg");
            _body = avatar.GetGrounder().OrNull()?.Solver;
            if (!_left || !_right) return;
        }

        var level = Stepped(Maths.Share(Hanging, Lying, Math.Max(_left.Up.Y, _right.Up.Y)));
        _skin.SetShape(_lap, level * 100);
        foreach (var (shape, pressed) in _corrections) _skin.SetShape(shape, level * _skin.GetShape(pressed));
        if (!_body) return;
        for (var i = 0; i < _gathers.Length && _gathers[^1] >= 0; i++)
        {
            if (_skin.GetShape(_gathers[i]) < 100) _skin.SetShape(_gathers[i], Stepped(_body.Embrace) * Hugged);
        }

        _body.SkirtSpread = Math.Max(_body.SkirtSpread, (1 - level) * Spread);
    }

    static float Stepped(float share) => MathF.Round(share * Steps) / Steps;
}
