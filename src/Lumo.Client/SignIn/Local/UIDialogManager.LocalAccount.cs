using Lumo.NativeServices;

namespace Lumo.App.Panel;

public partial class UIDialogManager
{
    /// <summary>Ends once the dialog has gone; with none when the user left it.</summary>
    public Task<LocalAccount?> AskForLocalAccount(IReadOnlyList<LocalAccount> known)
    {
        var answer = new TaskCompletionSource<LocalAccount?>();
        LocalAccount? chosen = null;
        var shown = Show<LocalAccountDialog>(nameof(LocalAccountDialog), _ => answer.SetResult(chosen),
            dialog => dialog.Offer(known, account => chosen = account));
        return shown ? answer.Task : Task.FromResult(chosen);
    }
}
