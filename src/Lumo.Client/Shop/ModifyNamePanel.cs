/*
 * Lets the user type a new name and spends a rename card on it. The card record lives in
 * DataManager; LoadCards fetches it, and until it is there both buttons stay off and a retry panel
 * covers for it. GoToNext checks the name and sends it if a card is there, and otherwise leads to
 * PurChaseCard, which buys one or first sends the user to get more money. After a purchase the
 * money and cards are fetched again, so the page shows the new count.
 */
using Lumo.App.Data;
using Lumo.App.Tool;

namespace Lumo.App.Panel;

/// <summary>Changes the own name, which costs a card.</summary>
public class ModifyNamePanel : BasePanel
{
    const float SlideSeconds = 0.3f, ToastSeconds = 2, RefusalSeconds = 3;

    public Button exitButton, nextButton, modifyNameButton;
    public TextInput nameInput;
    public Label modifyNameCardCount;
    public RichLabel discribe, renameCycle;
    public RetryPanel retryPanel;

    /// <summary>The pictures of what was bought.</summary>
    public List<Texture> texture = [];

    /// <summary>
    /// False only while Funds.GetMore says so through the callback that PurChaseCard hands it.
    /// </summary>
    bool _canPop = true;

    static DataManager Account => DataManager.Instance;

    /// <summary>
    /// Read anew at each use, so a refresh shows at once. Null means that the cards are not known.
    /// </summary>
    static RenameCardData? cardInfo => Account.GetUserRenameCardInfo();

    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        exitButton.Clicked.Add(Close);
        nextButton.Clicked.Add(GoToNext);
        modifyNameButton.Clicked.Add(PurChaseCard);
        modifyNameButton.Object.Active = false;
        nameInput.Changed.Add(_ => ShowButtons());
        nameInput.Text = Account.userInfo?.name ?? "";
        nameInput.Submitted.Add(_ =>
        {
            // Submitting the text counts as a press only while the button itself can be used.
            if (nextButton.Usable) nextButton.Clicked.Invoke();
        });
        LoadCards().Forget();
    }

    public override void OnEnter()
    {
        _data.onEnterBefore?.Invoke();
        WriteIn(nameInput).Forget();
        var button = modifyNameButton.Rect;
        var place = button.AnchoredPosition.X;
        modifyNameButton.Object.Active = true;
        // Starts one button's width to the right of its resting place and slides back: with a
        // place of 0 and a width of 200, from 200 to 0.
        button.AnchoredPosition = button.AnchoredPosition with { X = place + button.Area.Width };
        button.MoveXTo(place, SlideSeconds);
    }

    public override void OnBeforeExit() => _data.onExitBefore?.Invoke();

    public override void OnExit()
    {
        _data.onExit?.Invoke();
        modifyNameButton.Object.Active = false;
    }

    /// <summary>Not while diamonds are being changed into the coins for a card.</summary>
    public override bool CanPopPanel() => _canPop;

    async Task LoadCards()
    {
        retryPanel.Wait();
        ShowCards(await Account.RefreshRenameCardInfo());
    }

    /// <summary>Nobody buys a second card because the page does not know of the first.</summary>
    void ShowCards(bool areKnown)
    {
        // The page may be gone by the time the answer comes.
        if (!this) return;
        retryPanel.Object.Active = !areKnown;
        if (areKnown) UpdateReNameCardCount();
        else retryPanel.Init(retry: () => LoadCards().Forget());
    }

    void UpdateReNameCardCount()
    {
        if (cardInfo is not { } cards) return;
        modifyNameCardCount.Text = $"{cards.cardCount}";
        discribe.Text = Locale.GetText(cards.cardCount != 0
            ? LocaleKey.ModifyNamePanel_UpdateDiscribe_discribe_text1
            : LocaleKey.ModifyNamePanel_UpdateDiscribe_discribe_text, Currency.renameSprite);
        renameCycle.Text =
            Locale.GetText(LocaleKey.ModifyNamePanel_UpdateDiscribe_renameCycle_text, cards.renameCycleTime);
        ShowButtons();
    }

    void ShowButtons()
    {
        // Buying needs a known card record; going on needs a name as well.
        modifyNameButton.Interactable = cardInfo != null;
        nextButton.Interactable = cardInfo != null && nameInput.Text != "";
    }

    async Task PurChaseCard()
    {
        if (cardInfo is not { } card) return;
        var currency = (CurrencyType)card.currencyType;
        // The texts below exist for these two currencies, so a card priced in another cannot be
        // bought here.
        if (currency is not (CurrencyType.COIN or CurrencyType.DIAMOND)) return;

        // Five texts for each currency: title, question, no, yes, and the way to more money.
        var first = currency == CurrencyType.COIN ? 0 : 5;
        // Decides only how the question looks: a price in red and a button that leads to more
        // money. With diamonds (first = 5) that button has text 9, otherwise text 8.
        var isShort = Account.GetUserCurrencyCount(currency) < card.price;
        var wants = await Dialogs.Ask(Text(0),
            Locale.GetText(Locale.KeyAt(LocaleKey.ModifyNamePanel_PurChaseCard_ShowDialog2Buttons, first + 1),
                Currency.GetCorrectIcon(currency), isShort ? $"<color=#FF4B31>{card.price}</color>" : $"{card.price}"),
            Text(2), Text(isShort ? 4 : 3));
        if (!wants) return;
        // The balance is read again, as it may have changed while the question stood open.
        if (Account.GetUserCurrencyCount(currency) < card.price)
            await Funds.GetMore(currency, card.price, canPop => _canPop = canPop);
        else await Buy(currency);

        string Text(int number) => Locale.GetText(
            Locale.KeyAt(LocaleKey.ModifyNamePanel_PurChaseCard_ShowDialog2Buttons, first + number));
    }

    async Task Buy(CurrencyType currency)
    {
        // Three texts for each currency: 0 to 2 for coins, 3 to 5 for diamonds.
        var first = currency == CurrencyType.COIN ? 0 : 3;
        var reply = await Dialogs.WhileLoading(HttpManager.Instance.PurchaseRenameCard());
        if (!reply.Ok)
        {
            Dialogs.Toast(reply.error, RefusalSeconds);
            Account.RefreshConsumablesCoinDiamond().Forget();
            return;
        }

        // If the refresh fails, ShowCards offers a retry. The dialog after it comes either way,
        // because the purchase itself went through.
        ShowCards(await Dialogs.WhileLoading(RefreshMoneyAndCards()));
        Dialogs.ShowDialog1ButtonsWithIcon(Text(0), texture, Text(1), Text(2), null);

        string Text(int number) => Locale.GetText(Locale.KeyAt(
            LocaleKey.ModifyNamePanel_PurChaseCard_ShowDialog2Buttons_ShowDialog1ButtonsWithIcon, first + number));
    }

    static async Task<bool> RefreshMoneyAndCards()
    {
        await Account.RefreshConsumablesCoinDiamond();
        return await Account.RefreshRenameCardInfo();
    }

    async Task GoToNext()
    {
        if (cardInfo is not { } cards) return;
        if (cards.cardCount < 1)
        {
            // Only buys. The name is not sent afterwards; the user has to press again.
            await PurChaseCard();
            return;
        }

        // Blanks go wherever they stand, so "A n n" becomes "Ann", and the field shows what will
        // be sent. A name of blanks alone passes ShowButtons and is caught on the next line.
        var name = nameInput.Text = string.Concat(nameInput.Text.Where(letter => letter is not ('\n' or '\t' or ' ')));
        // Empty, not allowed, unchanged: each is refused here with its own toast, before any
        // request is made.
        if (name == "") Say(LocaleKey.ModifyNamePanel_GoToNext_Toast, ToastSeconds);
        else if (!FoundUserTool.Instance.ContentIsStandard(name))
            Say(LocaleKey.ModifyNamePanel_GoToNext_Toast1, ToastSeconds);
        else if (name == Account.userInfo?.name) Say(LocaleKey.ModifyNamePanel_GoToNext_Toast2, ToastSeconds);
        else await Dialogs.WhileLoading(Rename(name));
    }

    async Task Rename(string name)
    {
        var reply = await HttpManager.Instance.ModifyUserName(name);
        if (!reply.Ok)
        {
            Dialogs.Toast(reply.error, RefusalSeconds);
            return;
        }

        // The result is not looked at, since the rename has already succeeded.
        await Account.RefreshRenameCardInfo();
        if (Account.userInfo is { } me)
        {
            me.name = name;
            // The new name is put into both local records, so neither keeps the old one until the
            // next fetch.
            UserDataManager.Instance.UpdateData(new() { id = me.id, name = name });
        }

        Dialogs.Toast(reply.data, ToastSeconds);
        if (this) Close();
    }
}
