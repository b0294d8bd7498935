namespace Lumo;

/// <summary>A shared record that leaves its registry when the last of those who required it lets go.</summary>
public abstract class CountedDataUnit<TRoot, TUnit>
    where TRoot : DataUnitRegistry<TRoot, TUnit>, new()
    where TUnit : CountedDataUnit<TRoot, TUnit>
{
    string? _name;

    public TRoot? DURoot { private get; set; }

    /// <summary>The short name of its class unless another is set.</summary>
    public string Name
    {
        get => string.IsNullOrEmpty(_name) ? GetType().Name : _name;
        set => _name = value;
    }

    public int RequireCount { get; private set; }

    public void Require() => RequireCount++;

    public void Release()
    {
        if (--RequireCount == 0) DURoot?.RemoveDataUnit(Name);
    }
}
