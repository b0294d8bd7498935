namespace Lumo.App.Panel;

/// <summary>The balances inside a popup, which makes way for the top-up page and then comes back.</summary>
public class ConsumbleGroupSubPop : ConsumbleGroup
{
    public string belongPopPanelName = "";

    public override void AddDiamondOnClick()
    {
        Funds.LogEntry(LumoAnalyticConsts.MONEY_DIAMOD_ENTER);
        if (TopUpPage is { } page)
        {
            page.RefreshPanel();
            return;
        }

        if (UIPopupPanelManager.Instance.FindPanelWithPanelType(belongPopPanelName) is not SubPopupPanel popup)
        {
            EngineLog.Info("并非subPopPanel");
            return;
        }

        popup.PlaySelfExitAnimation(isPop: false);
        var comesBack = new ProduceAssetPanelData { onExitBefore = popup.StartEnterAnimation };
        if (!UIPanelManager.Instance.PushPanel(ScreenName.DepositPanel, comesBack)) popup.StartEnterAnimation();
    }
}
