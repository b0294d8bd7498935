/*
 * Loads the packs for a page and fills its grid with one card for each. Load passes a list with
 * products to Show and any other answer to Explain, which leaves the old cards in place. The page
 * calls Arrange to fit the sizes to the screen, and Clear when it goes, which empties the picture
 * cache that the cards share.
 */
using System.Text.Json.Nodes;
using Lumo.App.IAP;
using Lumo.App.Panel;

namespace Lumo.App.Payment;

/// <summary>The packs of diamonds on a page, as many cards as there are packs.</summary>
sealed class DiamondShelf(GridGroup grid, DiamondCard card, RichLabel note, RetryPanel retry, ITopUpPage page)
{
    const int DiamondPacks = 0;
    const float ToastSeconds = 2;

    readonly WebTextureLoader _pictures = new(16);

    public bool IsLoading { get; private set; }

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    public async Task Load()
    {
        IsLoading = true;
        try
        {
            var answer = await Dialogs.WhileLoading(IAPManager.Instance.GetIAPProducts(DiamondPacks));
            // The page may have been destroyed while the answer was on its way. IsLoading is still
            // reset by the finally block.
            if (!grid) return;
            if (answer.products is { Length: > 0 } products) await Show(products);
            else Explain(answer);
        }
        finally
        {
            IsLoading = false;
        }
    }

    /// <summary>Sizes that follow the shape of the screen, from 9:16 to 9:19.5.</summary>
    public void Arrange(LayoutItem space, Vector2 cellHeights, Vector2 spaceHeights)
    {
        const float widest = 16f / 9, tallest = 19.5f / 9;
        var shape = Math.Clamp((float)Screen.Height / Screen.Width, widest, tallest);
        // 0 at the widest shape and 1 at the tallest. A screen of 1080 by 2160 has shape 2 and a
        // share of about 0.57, so cell heights of 578 and 628 give about 607.
        var share = (shape - widest) / (tallest - widest);
        grid.Cell = grid.Cell with { Y = Maths.Lerp(cellHeights.X, cellHeights.Y, share) };
        space.Height = Maths.Lerp(spaceHeights.X, spaceHeights.Y, share);
    }

    public void Clear() => _pictures.CleanCache();

    async Task Show(IAPProduct[] products)
    {
        retry.Object.Active = false;
        // Backwards, so that removing a child does not shift the indexes still to come.
        for (var i = grid.Node.Count - 1; i >= 0; i--) EngineObject.DestroyNow(grid.Node.Child(i).Object);
        note.Text = "";
        foreach (var product in products) EngineObject.Copy(card, grid.Node).SetData(product, _pictures, page);

        // The cards are already there while the note is fetched. If that fails, the note stays
        // empty, and IsLoading holds until it is over.
        var promotion = await HttpManager.Instance.GetPromotionDescription();
        if (note && promotion.Ok && HttpManager.TryReadRecord(promotion.data, out JsonObject? text))
            note.Text = text["content"]?.ToString() ?? "";
    }

    /// <summary>What was listed before stays.</summary>
    void Explain(IAPProductQueryResultData answer)
    {
        // The retry panel shows only where no cards are listed; otherwise a toast alone tells of
        // the failure.
        retry.Object.Active = grid.Node.Count == 0;
        retry.Init(retry: page.RefreshPanel);

        // The page itself says then that there is no connection.
        if (retry.Object.Active && answer.result == IAPProductQueryResult.NetworkError) return;
        Dialogs.Toast(answer.result switch
        {
            IAPProductQueryResult.NetworkError => answer.error,
            IAPProductQueryResult.DataParseError => Locale.GetText(LocaleKey.DepositList_LoadData_Toast2),
            IAPProductQueryResult.ServiceUnavailable => Locale.GetText(LocaleKey.DepositList_LoadData_Toast1),
            IAPProductQueryResult.ChannelInitError => Locale.GetText(LocaleKey.DepositList_LoadData_Toast3),
            _ => Locale.GetText(LocaleKey.DepositPanel_LoadData_Toast),
        }, ToastSeconds);
    }
}
