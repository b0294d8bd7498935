namespace Lumo.App;

/// <summary>The records that the proxies of one facade share.</summary>
public class DURoot : DataUnitRegistry<DURoot, BaseDataUnit>;

public abstract class BaseDataUnit : CountedDataUnit<DURoot, BaseDataUnit>;
