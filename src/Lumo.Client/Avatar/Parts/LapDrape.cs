namespace Lumo.Character;

/// <summary>
/// Lays a skirt or a long coat on the thighs while both lie level, as in sitting. That is the blend shape
/// <see cref="Shape"/>; one named "Lap" + X is added as far as <see cref="PartFit"/> has given the garment X.
/// While it hangs, it keeps the hands outside. A skirt gathers in a hug, or it would pass through the other's legs.
/// </summary>
public class LapDrape : Component
{
    public const string Shape = "Lap";

    /// <summary>Only skirts have these, in which they no longer spread: from waist to hips, and below.</summary>
    const string GatheredAbove = "UnderTop", Gathered = "UnderLongCoat";

    // How upright the steeper thigh is where the cloth begins to settle, and where it lies.
    const float Hanging = 0.75f, Lying = 0.35f;

    // How far a skirt gathers in a hug: under a long coat it does so wholly, but a blouse would pierce its waistband.
    const float HuggedAbove = 65, Hugged = 95;

    // Each new weight has the mesh blended anew, so breathing should not change it.
    const float Steps = 16;

    readonly List<(int Shape, int Pressed)> _corrections = [];
    SkinRenderer _skin = null!;
    Node? _left, _right;
    BodySolver? _body;
    int _lap, _gatheredAbove, _gathered;
    bool _isCoat;

    /// <summary>How much of a skirt's width hands stay out of while it hangs. A cape lies over the arms.</summary>
    float Spread => _gathered >= 0 ? 1 - _skin.GetShape(_gathered) / 100 : _isCoat ? 1 : 0;

    protected override void OnStarted()
    {
        _skin = InChildren<SkinRenderer>(inactive: true)!;
        var names = Enumerable.Range(0, _skin.Mesh!.ShapeCount).Select(_skin.Mesh.ShapeName).ToList();
        (_lap, _gathered) = (names.IndexOf(Shape), names.IndexOf(Gathered));
        _gatheredAbove = names.IndexOf(GatheredAbove);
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
        if (_gathered >= 0)
        {
            Gather(_gatheredAbove, HuggedAbove);
            Gather(_gathered, Hugged);
        }

        _body.SkirtSpread = Math.Max(_body.SkirtSpread, (1 - level) * Spread);
    }

    void Gather(int shape, float most)
    {
        if (_skin.GetShape(shape) < 100) _skin.SetShape(shape, Stepped(_body!.Embrace) * most);
    }

    static float Stepped(float share) => MathF.Round(share * Steps) / Steps;
}
