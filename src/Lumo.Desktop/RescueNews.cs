using Lumo.App.Panel;
using Lumo.Server;
using Orvin.Framework.Localization;

namespace Lumo.Desktop;

/// <summary>Tells the user over the first screen that the data was damaged and an older copy is open.</summary>
static class RescueNews
{
    public static async Task TellOnFirstScreen(Task<BackendLink> opening)
    {
        await Wait.Until(() => opening.IsCompleted);
        if (!opening.IsCompletedSuccessfully || opening.Result.Server?.Rescued is not { } rescued) return;

        await Wait.Until(() => UIPanelManager.Instance.currentPanel != null);
        UIDialogManager.Instance.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox), Explain(rescued),
            Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox2), null);
    }

    static string Explain(Rescued rescued) => rescued.Copy is { } day
        ? Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox1, day.ToString("yyyy-MM-dd"))
        : Locale.GetText(LocaleKey.RescueNews_TellOnFirstScreen_ShowDialogMessageBox3);
}
