namespace Lumo.Server.People;

/// <summary>What something done together has added to a friendship.</summary>
/// <param name="Points">None once the day's share is used up.</param>
/// <param name="Level">The level now.</param>
internal sealed record Growth(int Points, int Level, bool IsLevelUp);
