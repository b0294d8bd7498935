namespace Lumo.App.Panel;

public partial class UIDialogManager
{
    /// <summary>Ends once the window has gone.</summary>
    public Task<CheckoutChoice> CheckOut(CheckoutOrder order, bool canBeSilent)
    {
        var answer = new TaskCompletionSource<CheckoutChoice>();
        var chosen = CheckoutChoice.Cancel;
        var shown = Show<LocalCheckoutDialog>(nameof(LocalCheckoutDialog), _ => answer.SetResult(chosen),
            dialog => dialog.Offer(order, canBeSilent, choice => chosen = choice));
        return shown ? answer.Task : Task.FromResult(chosen);
    }
}
