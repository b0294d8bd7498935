using Lumo.Server.Catalogue;

namespace Lumo.Server.People;

/// <summary>
/// For whom people are read: relations are told towards this account, and residents speak its language.
/// </summary>
internal readonly record struct Asker(long Id, Language Language);
