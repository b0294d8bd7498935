using Lumo.App.Config;

namespace Lumo.Character;

/// <summary>
/// The sliders of an avatar's body or head. Writers only set a parameter's value; once a frame, after animation, what
/// changed goes through the shape set into the bones, and into the avatar's configuration.
/// </summary>
public abstract class CharacterCustomize : Component
{
    const float NeverApplied = -3;

    /// <summary>Empty before the first <see cref="Init"/>; a new array after every load.</summary>
    public CharacterCustomizeParameter[] parameters = [];

    protected CharacterAssetController? assetController;

    readonly List<int> _changedIndex = [];
    float[] _applied = [];
    bool _limitApplied;
    Task? _setUp;
    string? _warned;

    /// <summary>The tables are on their way. Afterwards <see cref="IsLoaded"/> tells whether they came.</summary>
    public bool IsSettingUp => _setUp is { IsCompleted: false };

    protected ShapeParametersBase? Set { get; private set; }

    public bool IsLoaded() => Set is { loaded: true };

    /// <summary>
    /// Makes the set and the parameters where they are missing. Ends when the set has read its tables.
    /// </summary>
    public Task Init()
    {
        assetController = Get<CharacterAssetController>();
        if (assetController == null) return Refuse("Cannot find CharacterAssetController");

        var isNew = Set == null;
        Set ??= NewSet(assetController.GetBodyType());
        if (Set == null) return Refuse("gender = neutral");

        if (parameters.Length == 0) CreateParameters();
        return isNew ? _setUp = Set.Init(Node) : _setUp ?? Task.CompletedTask;
    }

    public void Check()
    {
        if (Set == null) Init().Forget();
    }

    /// <summary>
    /// Notes the values that changed, or with <paramref name="reload"/> all, for the next application.
    /// </summary>
    public void DoUpdate(bool reload)
    {
        Check();
        if (Set is not { loaded: true }) return;
        if (!_limitApplied) Set.ApplyLimitToParameters(parameters);
        _limitApplied = true;

        for (var i = 0; i < parameters.Length; i++)
        {
            var value = Limit(parameters[i]);
            if (!reload && value == _applied[i]) continue;
            _applied[i] = value;
            _changedIndex.Add(i);
        }
    }

    protected override void OnFrame() => DoUpdate(false);

    protected override void OnLate() => Apply();

    protected abstract ShapeParametersBase? NewSet(BodyType type);

    protected abstract float[] Defaults();

    /// <summary>The value of the parameter that reaches the bones.</summary>
    protected abstract float Limit(CharacterCustomizeParameter parameter);

    /// <summary>Writes one value into the avatar's configuration.</summary>
    protected abstract void Record(CharacterAssetController avatar, int index, float value);

    protected virtual void Applied(ShapeParametersBase set, bool changed)
    {
    }

    protected void DropSet() => (Set, parameters) = (null, []);

    /// <summary>Takes over as many values as both sides have, and shows them at once if the set is ready.</summary>
    protected void Show(float[] values)
    {
        for (var i = 0; i < Math.Min(values.Length, parameters.Length); i++) parameters[i].value = values[i];
        DoUpdate(true);
        Apply();
    }

    void Apply()
    {
        Check();
        if (Set is not { loaded: true }) return;

        var changed = _changedIndex.Count > 0;
        foreach (var index in _changedIndex)
        {
            Set.ChangeParameter(index, _applied[index]);
            if (assetController != null) Record(assetController, index, _applied[index]);
        }

        _changedIndex.Clear();
        if (changed) Set.ApplyChange(ShapeParametersBase.AllGroups);
        Applied(Set, changed);
    }

    void CreateParameters()
    {
        parameters = Array.ConvertAll(Defaults(), value => new CharacterCustomizeParameter { value = value });
        _applied = Array.ConvertAll(parameters, _ => NeverApplied);
        _changedIndex.Clear();
        _limitApplied = false;
    }

    Task Refuse(string reason)
    {
        if (_warned != reason) EngineLog.Warn(_warned = reason, this);
        return _setUp = Task.CompletedTask;
    }
}
