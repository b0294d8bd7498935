using Lumo.Server.Catalogue;

namespace Lumo.Server.People;

/// <summary>
/// For whom people are read: relations are told towards this account, and residents speak its language.
/// </summary>
internal readonly record struct Asker(long Id, Language Language)
{
    /// <summary>
    /// The accounts, in a statement whose ?1 is the asker, that it does not meet: blocked either way, or asleep.
    /// </summary>
    public const string Strangers = """
        (SELECT target FROM block WHERE account = ?1 UNION ALL SELECT account FROM block WHERE target = ?1
            UNION ALL SELECT id FROM account WHERE deactivated IS NOT NULL)
        """;
}
