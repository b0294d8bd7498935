using Lumo.App.Config;

namespace Lumo.Character;

/// <summary>The body sliders of an avatar. The component keeps its shape set for life.</summary>
[Order(-20)]
public class CharacterBodyCustomize : CharacterCustomize
{
    public const int paramCount = CharacterConfig.AllBodyValues;

    public ShapeParametersBase? GetShapeParameters() => Set;

    /// <summary>
    /// Bones and configuration show the values when it ends. Values that are missing get their defaults.
    /// </summary>
    public async Task LoadParameterFromConfig(CharacterConfig? config)
    {
        if (config?.bodyParameters == null) return;

        parameters = [];
        await Init();
        if (Alive) Show(config.bodyParameters);
    }

    public void Refresh() => DoUpdate(true);

    protected override ShapeParametersBase? NewSet(BodyType type) => type switch
    {
        BodyType.HumanFemale => new ShapeParametersBodyFemale(),
        BodyType.HumanMale => new ShapeParametersBodyMale(),
        _ => null,
    };

    protected override float[] Defaults() => CharacterConfig.DefaultBody(paramCount);

    // A range that begins or ends at 0 limits nothing, so those of the content begin above it.
    protected override float Limit(CharacterCustomizeParameter parameter)
    {
        if (parameter.min != 0 && parameter.max != 0)
            parameter.value = float.MinNumber(float.MaxNumber(parameter.value, parameter.min), parameter.max);
        return parameter.value;
    }

    protected override void Record(CharacterAssetController avatar, int index, float value) =>
        avatar.ChangeBodyParameter(index, value);

    protected override void Applied(ShapeParametersBase set, bool changed)
    {
        if (changed) assetController.OrNull()?.UpdateBodyTransform(false);
        set.OnLateUpdate();
    }
}
