using System.Globalization;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>Moves a number of the avatar's materials, on as many parts as share it.</summary>
public class SliderValueChangerShaderParam : SliderValueChangerBase
{
    readonly List<ShaderFloatPropertyData> _list = [];
    CharacterAssetController? _avatar;
    ShaderFloatPropertyData? _shown;
    float _value;
    float? _min, _max;

    /// <summary>Turns the slider's value into the one that is stored.</summary>
    public delegate float FloatValueModifier(float value);

    /// <param name="avatar">Wears the parts.</param>
    /// <param name="parts">One for each property id.</param>
    /// <param name="ids">Each may stand for several properties of its part.</param>
    /// <param name="modifiers">By position. The slider shows the first property that has none.</param>
    public void Init(
        CharacterAssetController? avatar, CharacterAssetInfoBase[]? parts, string[]? ids,
        FloatValueModifier?[]? modifiers = null)
    {
        if (!avatar || parts is not { Length: > 0 } || ids?.Length != parts.Length) return;
        (_avatar, _shown) = (avatar, null);
        _list.Clear();
        for (var i = 0; i < parts.Length; i++)
        {
            foreach (var property in parts[i].FindConfigInfoEntriesById(ids[i]) ?? [])
            {
                Narrow(Number(property.rangeMin), Number(property.rangeMax));
                var entry = new ShaderFloatPropertyData(parts[i], property.key, modifiers?.ElementAtOrDefault(i));
                _list.Add(entry);
                if (entry.Modifier == null) _shown ??= entry;
            }
        }
    }

    public override float GetMin() => _min ?? 0;

    public override float GetMax() => _max ?? 1;

    public override float GetValue()
    {
        if (_shown != null) _value = Number(_avatar.OrNull()?.GetAssetProperty(_shown.Part, _shown.Key));
        return _value;
    }

    public override void SetValue(float value)
    {
        _value = value;
        Write(value).Forget();
    }

    static float Number(string? text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>The range is what all properties have in common.</summary>
    void Narrow(float min, float max)
    {
        if (min == 0 && max == 0) return;
        (_min, _max) = (Math.Max(min, _min ?? min), Math.Min(max, _max ?? max));
    }

    async Task Write(float value)
    {
        foreach (var entry in _list)
        {
            var stored = entry.Modifier?.Invoke(value) ?? value;
            await _avatar!.ChangeAssetProperty(entry.Part, entry.Key, stored.ToString(CultureInfo.InvariantCulture));
        }

        _avatar!.configChanged = true;
    }

    sealed record ShaderFloatPropertyData(CharacterAssetInfoBase Part, string Key, FloatValueModifier? Modifier);
}
