/*
 * Slides a sheet up from below on which one purchase is confirmed, with a toggle for each offered
 * way of paying. InitDialog fills and wires it; a cell that is switched on reports its channel
 * through Callback into _defaultType, which Pay reads when the button is tapped. A finished
 * purchase and the exit buttons both end in OnClick, which slides the board out before the base
 * class hears the result.
 */
using Lumo.App.IAP;
using Lumo.App.Panel;

namespace Lumo.App.Payment;

/// <summary>The sheet on which a purchase is confirmed and, where there are several, a way of paying chosen.</summary>
public class DepositDialog : BaseDialog, IDepositDialog<DepositDialog.DepositData>
{
    const int ClosedByUser = 0;
    const float SlideSeconds = 0.3f;

    /// <summary>The answers after a purchase, and when the product has been taken off sale.</summary>
    public const int Paid = 1, OffSale = 2;

    public Image board, mask;
    public ToggleGroup ButtonArea;
    public DepositCell depositCell;

    /// <summary>Those of all regions; only what this one has is offered.</summary>
    public DepositCellData[] depositDatas = [];

    public RichLabel amountText, productDescriptionText;
    public Button payButton, exitButton, shadowExitButton;

    string _defaultType = "";
    DepositData? _data;
    bool _closing;

    public delegate Task<IAPPurchaseResultData> OnMakePurchaseDelegate(string channel, IAPProduct product);

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void InitDialog(DepositData? data, DialogCallback? dialogCallback)
    {
        if (data == null) return;
        _data = data;
        // The mask is up only while Pay waits for an outcome.
        mask.Object.Active = false;
        amountText.Text = CashPrice.Of(data.iapProduct.amount);
        productDescriptionText.Text = data.iapProduct.checkoutName ?? "";
        OfferChannels();
        payButton.Clicked.Add(Pay);
        exitButton.Clicked.Add(() => OnClick(ClosedByUser));
        shadowExitButton.Clicked.Add(() => OnClick(ClosedByUser));
        StartEnterAnimation();
    }

    public void Callback(string channel) => _defaultType = channel;

    public void StartEnterAnimation()
    {
        // The layout has to be settled before the height is read: a board 800 high starts at Y =
        // -800 and moves up to 0.
        Ui.Rebuild(board.Rect);
        board.Rect.AnchoredPosition = board.Rect.AnchoredPosition with { Y = -board.Rect.Area.Height };
        board.Rect.MoveYTo(0, SlideSeconds).With(Ease.OutCubic);
    }

    public void StartExitAnimation() => SlideAway(() => _data?.depositPanel?.SetCanPopPanel(true));

    protected override void OnClick(int result)
    {
        // The first result stands: a second tap, or an outcome that comes during the slide, is
        // dropped.
        if (_closing) return;
        _closing = true;
        SlideAway(() =>
        {
            base.OnClick(result);
            _data?.depositPanel?.SetCanPopPanel(true);
        });
    }

    void OfferChannels()
    {
        var channels = IAPManager.Instance.GetAllChannels();
        var offered = Array.FindAll(depositDatas, entry => channels.Contains(entry.paymentType));
        // The last entry marked isOn wins, then the first one offered. With nothing offered this
        // is null and the channel becomes "".
        var chosen = Array.FindLast(offered, entry => entry.isOn) ?? offered.FirstOrDefault();
        // The cells join one by one, so for a while none may be on. Once all are there, the group
        // is told to keep one chosen.
        ButtonArea.MayAllBeOff = true;
        foreach (var entry in offered)
        {
            var cell = Copy(depositCell, ButtonArea.Node);
            cell.Object.Active = true;
            cell.toggle.Group = ButtonArea;
            cell.toggle.IsOn = entry == chosen;
            // SetData attaches the callback only after IsOn is set, so the starting choice is not
            // reported by the cell and _defaultType is set by hand below.
            cell.SetData(entry, Callback);
        }

        _defaultType = chosen?.paymentType ?? "";
        ButtonArea.MayAllBeOff = false;
    }

    async Task Pay()
    {
        if (_data?.onMakePurchaseFunc == null || _closing) return;
        mask.Object.Active = true;
        try
        {
            var outcome = await _data.onMakePurchaseFunc(_defaultType, _data.iapProduct);
            // The sheet may have been destroyed during the wait; it then counts as false and must
            // not be touched.
            if (!this) return;
            // Other outcomes, such as a cancelled payment, leave the sheet open for another try.
            if (outcome.result == IAPPurchaseResult.Success) OnClick(Paid);
            if (outcome.result == IAPPurchaseResult.OffLine) OnClick(OffSale);
        }
        finally
        {
            if (this) mask.Object.Active = false;
        }
    }

    void SlideAway(Action done) =>
        board.Rect.MoveYTo(-board.Rect.Area.Height, SlideSeconds).With(Ease.OutCubic).OnDone(done);

    public class DepositData
    {
        public required IAPProduct iapProduct;

        /// <summary>Free to close again when the sheet has gone.</summary>
        public ITopUpPage? depositPanel;

        public OnMakePurchaseDelegate? onMakePurchaseFunc;
    }
}
