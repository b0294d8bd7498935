using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.Money;

/// <summary>
/// The only place where balances change. Every change has its line in the ledger, in the caller's transaction.
/// </summary>
internal sealed class Wallets(Backend backend)
{
    public static long Balance(Sql sql, long account, Currency currency) =>
        sql.Number("SELECT amount FROM wallet WHERE account = ?1 AND currency = ?2", account, (int)currency);

    /// <summary>
    /// Credits or charges; refuses when the balance is too small. False when this reason and reference have been booked
    /// before.
    /// </summary>
    /// <param name="reference">None for what may happen any number of times.</param>
    public bool Book(Sql sql, long account, Currency currency, long change, string reason, string? reference = null)
    {
        var balance = Balance(sql, account, currency) + change;
        var isNew = sql.Run("""
            INSERT OR IGNORE INTO ledger (account, currency, change, balance, reason, ref, at)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7)
            """, account, (int)currency, change, balance, reason, reference, backend.Now) > 0;
        if (!isNew) return false;

        Refusal.Unless(balance >= 0, Shortage(currency));
        Refusal.Unless(balance <= int.MaxValue, "full");
        sql.Run("INSERT OR REPLACE INTO wallet (account, currency, amount) VALUES (?1, ?2, ?3)",
            account, (int)currency, balance);
        return true;
    }

    static string Shortage(Currency currency) => currency switch
    {
        Currency.Coin => "coinsShort",
        Currency.Diamond => "diamondsShort",
        _ => "otherShort",
    };
}
