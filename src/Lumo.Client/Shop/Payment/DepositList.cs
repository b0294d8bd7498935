using Lumo.App.Payment;

namespace Lumo.App.Panel;

/// <summary>The packs of diamonds as one tab of another page.</summary>
public class DepositList : Component, ITopUpPage
{
    public GridGroup diamondGroup;
    public DiamondCard diamondCard;
    public RichLabel descriptionText;
    public LayoutItem SpaceBox;
    public RetryPanel retryPanel;

    DiamondShelf? _shelf;
    bool _isLoaded;

    /// <summary>Loads at the first call.</summary>
    public void Init()
    {
        if (_shelf == null)
        {
            _shelf = new(diamondGroup, diamondCard, descriptionText, retryPanel, this);
            _shelf.Arrange(SpaceBox, new(664, 714), new(60, 80));
        }

        if (!_isLoaded) RefreshPanel();
        _isLoaded = true;
    }

    public void RefreshPanel() => _shelf?.Load().Forget();

    /// <summary>The page around it stays open while something is being bought.</summary>
    public void SetCanPopPanel(bool canPop) => InParents<ExpensePanel>().OrNull()?.SetCanPopPanel(canPop);

    protected override void OnDestroyed() => _shelf?.Clear();
}
