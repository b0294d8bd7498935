using Lumo.App.Panel;

namespace Lumo.App.Mission;

/// <summary>Says whether the monthly card runs, and leads to it.</summary>
public class MoonCardLogin : Component
{
    const float ToastSeconds = 3;

    public Label status, describe;

    /// <summary>Hides everything until it is known.</summary>
    public UiGroup canvasGroup;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public void OnClick() => UIPanelManager.Instance.PushPanel(
        ScreenName.ExpensePanel, new ExpensePageData { expenseTabType = ExpenseTabType.moonCard });

    protected override void OnCreated() => Show(false);

    /// <summary>Again whenever it or the link comes back: a card may have been bought meanwhile.</summary>
    protected override void OnEnabled()
    {
        Network.LoggedIn += Reload;
        Reload();
    }

    protected override void OnDisabled() => Network.OrNull()?.LoggedIn -= Reload;

    void Reload() => Refresh().Forget();

    async Task Refresh()
    {
        var reply = await HttpManager.Instance.GetPrivilege();
        if (!this) return;
        if (reply is not { Ok: true, data: { } card })
        {
            UIDialogManager.Instance.Toast(reply.error, ToastSeconds);
            return;
        }

        status.Text = card.activeStatus != 0 ? LumoLocalMessage.ActiveStatus : LumoLocalMessage.InActiveStatus;
        if (card.privilegeList is [.., var last]) describe.Text = last.description ?? "";
        Show(true);
    }

    void Show(bool shown) =>
        (canvasGroup.Alpha, canvasGroup.Interactable, canvasGroup.BlocksPointers) = (shown ? 1 : 0, shown, shown);
}
