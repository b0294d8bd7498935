namespace Lumo;

/// <summary>
/// The shared records of one key, at most one per name. Every family of <typeparamref name="TRoot"/> has keys of its
/// own.
/// </summary>
public abstract class DataUnitRegistry<TRoot, TUnit>
    where TRoot : DataUnitRegistry<TRoot, TUnit>, new()
    where TUnit : CountedDataUnit<TRoot, TUnit>
{
    static readonly Dictionary<string, TRoot> instances = [];

    readonly Dictionary<string, TUnit> _units = [];

    static DataUnitRegistry() => Loop.OnReset(instances.Clear);

    public string multitonKey { get; private set; } = "";

    public static TRoot GetInstance(string multitonKey)
    {
        if (instances.TryGetValue(multitonKey, out var root)) return root;
        root = instances[multitonKey] = new TRoot();
        root.multitonKey = multitonKey;
        return root;
    }

    public bool HasDataUnit(string name) => _units.ContainsKey(name);

    /// <summary>A unit that is already held under the name stays.</summary>
    public void AddDataUnit(string name, TUnit unit)
    {
        if (_units.TryAdd(name, unit)) unit.DURoot = (TRoot)this;
        else EngineLog.Warn($"Data Unit existed: {name}");
    }

    public void AddDataUnit(TUnit unit) => AddDataUnit(unit.Name, unit);

    public TUnit? GetDataUnit(string name) => _units.GetValueOrDefault(name);

    public void RemoveDataUnit(string name) => _units.Remove(name);
}
