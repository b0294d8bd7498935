using Lumo.App.Panel;
using static Lumo.ApiRequest;

namespace Lumo.App.Payment;

/// <summary>Stands in for a payment app: the backend is told how the order ended, and nothing is charged.</summary>
/// <param name="paid">The app's own code for an order that was paid.</param>
/// <param name="failed">The code for one that could not be paid.</param>
/// <param name="canceled">The code for a user who did not want to.</param>
abstract class LocalPayPlugIn(int paid, int failed, int canceled) : IPlugIn
{
    /// <summary>Off: as if the app were missing.</summary>
    const string InstalledSetting = "payment.app";

    const float ToastSeconds = 3;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    public object? Call(string method, params object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("getInstance", _):
                return this;
            case ("SetActivity", _):
                return null;
            case ("isInstallWeChat", _):
                return Settings.Get(InstalledSetting, true);
            case ("Pay", [string order, PayResultCallBack report]):
                CheckOut(order, report).Forget();
                return 0;
            default:
                throw new MissingMethodException(nameof(LocalPayPlugIn), method);
        }
    }

    public object? Value(string field) => null;

    static async Task<bool> Settle(string order, string outcome)
    {
        var reply = await Post("/local/checkout/settle", ("order", order), ("outcome", outcome)).Local().AsDone();
        if (!reply.Ok) Dialogs.Toast(reply.error, ToastSeconds);
        return reply.Ok;
    }

    /// <summary>Like another app it takes the user away and brings them back.</summary>
    async Task CheckOut(string order, PayResultCallBack report)
    {
        TellPayment(isOpen: true);
        try
        {
            var details = await Get("/local/checkout", ("order", order)).Local().AsRecord<CheckoutOrder>();
            if (details.data == null)
            {
                report(failed, details.error, null);
                return;
            }

            // An outcome that the backend has not heard is none: the window comes again.
            CheckoutChoice choice;
            do choice = await Dialogs.CheckOut(details.data, canBeSilent: true);
            while (choice is CheckoutChoice.Pay or CheckoutChoice.Fail
                && !await Settle(order, choice == CheckoutChoice.Pay ? "paid" : "failed"));

            if (choice == CheckoutChoice.Pay) report(paid, null, order);
            else if (choice == CheckoutChoice.Fail) report(failed, null, order);
            else if (choice == CheckoutChoice.Cancel) report(canceled, null, order);
        }
        finally
        {
            TellPayment(isOpen: false);
        }
    }

    static void TellPayment(bool isOpen) =>
        SceneObject.First<IAPApplicationFocusCallback>().OrNull()?.HearPayment(isOpen);
}

sealed class LocalAliPayPlugIn() : LocalPayPlugIn(paid: 9000, failed: 4000, canceled: 6001);

sealed class LocalWechatPayPlugIn() : LocalPayPlugIn(paid: 0, failed: -1, canceled: -2);
