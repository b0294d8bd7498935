/*
 * Shows the wallet page and leaves the list of packs to a DiamondShelf. OnLoad builds the shelf
 * and so has to run before the other page events use it; OnBeforeEnter then loads the packs on
 * entry. A purchase holds the page open through SetCanPopPanel.
 */
using Lumo.App.Payment;

namespace Lumo.App.Panel;

/// <summary>The wallet: the balances, and diamonds for money.</summary>
public class DepositPanel : BasePanel, ITopUpPage
{
    public Button exitButton;
    public GridGroup diamondGroup;
    public DiamondCard diamondCard;
    public RichLabel descriptionText;
    public LayoutItem SpaceBox;
    public RetryPanel retryPanel;

    DiamondShelf _shelf;

    public bool canPopPanel { get; private set; } = true;

    public override void OnLoad(object? data)
    {
        // Missing data, or data of another type, becomes an empty object, so the events below read
        // _data without a null check.
        _data = data as ProduceAssetPanelData ?? new();
        exitButton.Clicked.Add(Close);
        _shelf = new(diamondGroup, diamondCard, descriptionText, retryPanel, this);
        _shelf.Arrange(SpaceBox, new(578, 628), new(60, 142));
    }

    public override void OnBeforeEnter()
    {
        // An entry during a running load starts no second one. RefreshPanel itself does not check
        // this.
        if (!_shelf.IsLoading) RefreshPanel();
        _data.onEnterBefore?.Invoke();
    }

    public override void OnEnter() => _data.onEnter?.Invoke();

    public override void OnBeforeExit() => _data.onExitBefore?.Invoke();

    public override void OnExit() => _data.onExit?.Invoke();

    public override void OnUnload() => _shelf.Clear();

    public override bool CanPopPanel() => canPopPanel;

    public void SetCanPopPanel(bool canPop) => canPopPanel = canPop;

    public void RefreshPanel() => _shelf.Load().Forget();

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.DepositPanel_GetPanelDisplayName);
}
