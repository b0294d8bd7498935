using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

// Ties cells to the own avatar. Parts change with every swap, preset and undo, so editors bind on every entry. Property
// ids and part types are paired by position; without an avatar nothing happens.
public partial class PinchDataManager
{
    /// <summary>A hidden back hair counts as none.</summary>
    public void RefreshLoadAsset(
        AssetTypeKey type, AssetChangeButton cell, string listName, bool haveNone, bool haveDisplayName,
        AssetChangeCallback? callback = null)
    {
        if (!Avatar) return;
        var part = Avatar.GetCharacterSingleUseAssetByKey(type);
        var name = part && part.Object.Active ? part.CleanedName : "";
        cell.SetData(Avatar, listName, name, haveNone, callback, part, haveDisplayName);
    }

    public void RefreshChangeColor(
        string? listName, ColorChangeButton cell, AssetTypeKey[] types, string[] ids, bool showAlpha,
        ColorChangeCallback? callback = null) =>
        cell.SetData(listName, Avatar, PartsOf(types, ids.Length), ids, showAlpha, callback);

    public void RefreshLoadPattern(
        PatternChangeButton cell, string[] ids, AssetTypeKey[] types, PatternChangeCallback? callback,
        string? listName, bool haveNone) =>
        cell.SetData(Avatar, PartsOf(types, ids.Length), ids, haveNone, listName, callback);

    public void SetToggleData(
        AssetTypeKey type, ToggleChangeButton cell, string[] ids, string onValue, ToggleCallBack? callback = null) =>
        cell.SetData(Avatar, PartsOf(Array.ConvertAll(ids, _ => type), ids.Length), ids, onValue, callback);

    /// <param name="cell">Opens the slider.</param>
    /// <param name="changer">A new one for the body or for the head.</param>
    /// <param name="index">The body's or the head's slider.</param>
    /// <param name="onClick">Called when a tap has opened the slider.</param>
    public void SetNormalSlider(
        SliderChangeButton cell, SliderValueChangerBase? changer, int index, Action<SliderChangeButton>? onClick)
    {
        if (changer is not SliderValueChangerHeadParam slider) return;
        if (CharacterManager.Instance.GetLocalCharacterObject().OrNull() is not { } avatar) return;
        CharacterCustomize? shape = slider is SliderValueChangerBodyParam
            ? avatar.Get<CharacterBodyCustomize>()
            : avatar.Get<CharacterHeadCustomize>();
        if (!shape) return;
        slider.Init(shape, index);
        cell.SetValueChanger(slider);
        cell.onClickAction = onClick;
    }

    /// <param name="cell">Opens the slider.</param>
    /// <param name="ids">What it moves.</param>
    /// <param name="types">The parts that have it; those that are not worn are left out.</param>
    /// <param name="modifiers">See <see cref="SliderValueChangerShaderParam"/>.</param>
    /// <param name="callback">Told of every value that was written.</param>
    /// <param name="onClick">Called when a tap has opened the slider.</param>
    public void SetShaderSlider(
        SliderChangeButton cell, string[] ids, AssetTypeKey[] types,
        SliderValueChangerShaderParam.FloatValueModifier?[]? modifiers, SliderCallback? callback,
        Action<SliderChangeButton>? onClick)
    {
        if (!Avatar) return;
        var worn = PartsOf(types, ids.Length).Zip(ids).Where(pair => pair.First).ToArray();
        var changer = new SliderValueChangerShaderParam();
        changer.Init(Avatar, [.. worn.Select(one => one.First!)], [.. worn.Select(one => one.Second)], modifiers);
        cell.SetValueChanger(changer, callback);
        cell.onClickAction = onClick;
    }

    static CharacterAssetInfoBase?[] PartsOf(AssetTypeKey[] types, int count) =>
        [.. Enumerable.Range(0, count).Select(
            i => Avatar.OrNull()?.GetCharacterSingleUseAssetByKey(types.ElementAtOrDefault(i)))];
}
