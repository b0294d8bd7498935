using Lumo.App.Panel;
using Lumo.Server;
using Orvin.Framework.Localization;

namespace Lumo.Desktop;

/// <summary>Tells the user over the first screen what data was damaged, and what is open in its place.</summary>
static class RescueNews
{
    public static async Task TellOnFirstScreen(Task<BackendLink> opening)
    {
        await Wait.Until(() => opening.IsCompleted);
        if (!opening.IsCompletedSuccessfully) return;

        if (opening.Result.Server?.Rescued is { } rescued) await Tell(Explain(rescued));
        if (Prefs.WereDamaged)
            await Tell(Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox4));
    }

    /// <summary>Once more when a sign-out has closed all dialogs: older data may not know the sign-in.</summary>
    static async Task Tell(string news)
    {
        var (panels, dialogs) = (UIPanelManager.Instance, UIDialogManager.Instance);
        for (var times = 0; times < 2; times++)
        {
            await Wait.Until(() => panels.currentPanel != null && !panels.PanelChanging && !dialogs.dialogPresent);
            var answer = new TaskCompletionSource<int>();
            var isShown = dialogs.ShowDialogMessageBox(
                Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox), news,
                Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox2), answer.SetResult);
            if (!isShown || await answer.Task >= 0) return;
        }
    }

    static string Explain(Rescued rescued) => rescued.Copy is { } day
        ? Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox1, day.ToString("yyyy-MM-dd"))
        : Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox3);
}
