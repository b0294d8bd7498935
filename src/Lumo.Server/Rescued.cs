namespace Lumo.Server;

/// <summary>The database was damaged at the start.</summary>
/// <param name="Damaged">Where it is kept.</param>
/// <param name="Copy">The day whose copy was opened; none when there was no copy, so that all begins anew.</param>
public sealed record Rescued(string Damaged, DateOnly? Copy);
