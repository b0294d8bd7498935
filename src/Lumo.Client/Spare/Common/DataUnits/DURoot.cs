namespace DataUnit;

/// <summary>Registries apart from those of the facades.</summary>
public class DURoot : Lumo.DataUnitRegistry<DURoot, BaseDataUnit>;

public abstract class BaseDataUnit : Lumo.CountedDataUnit<DURoot, BaseDataUnit>;
