using Lumo.App.Config;

namespace Lumo.Character;

/// <summary>
/// The head sliders of an avatar. Every load starts with a new set, bound to the head that is worn then.
/// </summary>
[Order(-20)]
public class CharacterHeadCustomize : CharacterCustomize
{
    public const int paramCount = CharacterConfig.HeadValues;

    FaceDriver? Face => field = field.OrNull() ?? InChildren<FaceDriver>();

    /// <summary>While the tables are still being read, the values wait for the first frame after that.</summary>
    public void LoadParameterFromConfig(CharacterConfig? config)
    {
        if (config?.headParameters == null) return;

        DropSet();
        Check();
        Show(config.headParameters);
    }

    /// <summary>Returns all values to their defaults.</summary>
    public void Refresh()
    {
        DropSet();
        DoUpdate(true);
    }

    protected override ShapeParametersBase? NewSet(BodyType type) => type switch
    {
        BodyType.HumanFemale => new ShapeParametersHeadFemale(),
        BodyType.HumanMale => new ShapeParametersHeadMale(),
        _ => null,
    };

    protected override float[] Defaults() => CharacterConfig.DefaultHead();

    protected override float Limit(CharacterCustomizeParameter parameter) => parameter.min != 0 || parameter.max != 0
        ? float.MinNumber(float.MaxNumber(parameter.value, parameter.min), parameter.max)
        : parameter.value;

    protected override void Record(CharacterAssetController avatar, int index, float value) =>
        avatar.ChangeHeadParameter(index, value);

    protected override void Applied(ShapeParametersBase set, bool changed)
    {
        if (Face.OrNull()?.expressions is not [var left, var right, ..]) return;
        var head = (ShapeParametersHead)set;
        head.Shut(0, left.value);
        head.Shut(1, right.value);
    }
}
