using Lumo.App.Data;
using Lumo.Server.Money;
using Currency = Lumo.Server.Money.Currency;

namespace Lumo.Client.Tests;

/// <summary>The whole program, from the home screen into the shop, with money to spend.</summary>
public abstract class ShopTest(bool graphics = false) : AppTest(graphics)
{
    protected static DataManager Account => DataManager.Instance;

    protected void GoHome(string language = "en", string region = "mainland")
    {
        if (Me == 0)
        {
            // Noon, so that neither a day nor a month ends within a test.
            Server.Switches.ClockOffset = new DateTime(2031, 3, 5, 12, 0, 0) - Server.Backend.LocalTime;
            HaveSignedIn();
        }

        Settings.Set("language", language);
        Settings.Set("region", region);
        StartApp();
        Reach(ScreenName.MainPanel);
    }

    protected void StartAgain(string language = "en", string region = "mainland")
    {
        Restart();
        GoHome(language, region);
    }

    private protected void Give(Currency currency, int amount) =>
        Server.Backend.Db.Write(sql => Server.Backend.Wallets.Book(sql, Me, currency, amount, "test"));

    private protected long Balance(Currency currency) =>
        Server.Backend.Db.Read(sql => Wallets.Balance(sql, Me, currency));
}
