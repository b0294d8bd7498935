using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

public delegate void ToggleCallBack(string value);

/// <summary>A cell that turns something on the avatar on and off.</summary>
public class ToggleChangeButton : EditorCell
{
    public FlipSwitch toggleSwitch;
    public RichLabel displayText;

    readonly List<BoundProperty> _bound = [];
    CharacterAssetController? _avatar;
    ToggleCallBack? _callBack;

    protected override RectNode Picture => toggleSwitch.Rect;

    protected override TextGraphic Caption => displayText;

    /// <param name="controller">Wears the parts.</param>
    /// <param name="parts">One for each property id; those that are missing are left out.</param>
    /// <param name="propertyIds">What is switched.</param>
    /// <param name="onValue">The value that counts as on. What a flip writes stands in the template.</param>
    /// <param name="callback">Told of the present value at once, and of every one that is written.</param>
    public void SetData(
        CharacterAssetController? controller, CharacterAssetInfoBase?[]? parts, string[]? propertyIds,
        string onValue, ToggleCallBack? callback = null)
    {
        if (!controller || parts == null || parts.Length != propertyIds?.Length) return;
        _bound.Clear();
        if (!BoundProperty.Find(parts, propertyIds, AssetConfigInfoType.type_bool, _bound)) return;

        (_avatar, _callBack) = (controller, callback);
        var value = _bound.Select(one => BoundProperty.ValueOf(controller, one.Part, one.Info))
            .FirstOrDefault(text => text != "") ?? "";
        toggleSwitch.SetSilently(value == onValue);
        callback?.Invoke(value);
    }

    /// <summary>For the events of the switch.</summary>
    public void DoChange(string result) => DoChangeProperty(result).Forget();

    async Task DoChangeProperty(string result)
    {
        if (result == "") return;
        foreach (var (part, info, _, _) in _bound.ToArray())
        {
            if (!await _avatar!.ChangeAssetProperty(part, info.key, result)) continue;
            _avatar.configChanged = true;
            _callBack?.Invoke(result);
        }
    }
}
