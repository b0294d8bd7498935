/*
 * Asks for the user's privilege and toasts the diamonds paid today, keeping user id and day in
 * Prefs so that later calls that day return early.
 */
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Tells of the diamonds that the monthly card brings, once on each day.</summary>
public static class CardPay
{
    const string Told = "cardPayTold";
    const float ToastSeconds = 3;

    public static async Task Tell()
    {
        var today = $"{DataManager.Instance.userInfo?.id} {DayWatch.Today}";
        if (Prefs.Text(Told) == today) return;

        var card = await HttpManager.Instance.GetPrivilege();
        // Prefs are read again, since another call may have told the user during the await.
        if (card is not { Ok: true, data.paidToday: > 0 and var diamonds } || Prefs.Text(Told) == today) return;
        Prefs.Set(Told, today);
        UIDialogManager.Instance.Toast(Locale.GetText("MoonCardLogin/Template/paid", diamonds), ToastSeconds);
    }
}
