namespace Lumo.App.CreatePanel;

/// <summary>One thing to shoot with. A tap applies it at once; a longer press does not.</summary>
public class CreateCommonSmallCell : Component, IPointerDown, IPointerClick
{
    public RawImageControl icon;
    public RichLabel text;
    public Image selectedIcon;

    /// <summary>Stands for an entry without a picture, which takes away what is there.</summary>
    public SceneObject none;

    /// <summary>Seconds, enough for a calm press.</summary>
    public float max_holdTime = 1;

    UIScrollView _list;
    double _pressedAt;
    long _pressedIn;
    bool _isMarked;

    public CreateAMD_CommonData data { get; private set; }

    protected virtual bool MayChoose => true;

    /// <summary>What it stands for is there now.</summary>
    protected virtual bool IsThere => OnStage.Has(data.loadingType, data.assetName);

    public virtual void SetData(CreateAMD_CommonData asset, WebTextureLoader pictures, UIScrollView list)
    {
        (data, _list) = (asset, list);
        ShowAsset(pictures);
        ShowMark();
    }

    /// <summary>Shows whether it is there.</summary>
    public virtual void ShowMark()
    {
        _isMarked = IsThere;
        selectedIcon.OrNull()?.Object.Active = _isMarked;
    }

    public void OnPointerDown(PointerEvent e) => (_pressedAt, _pressedIn) = (Clock.Real, Clock.Frame);

    public void OnPointerClick(PointerEvent e)
    {
        // One long frame between press and release does not make a long press.
        var isTap = Clock.Frame <= _pressedIn + 1 || Clock.Real - _pressedAt < max_holdTime;
        if (isTap && MayChoose) Choose().Forget();
    }

    /// <summary>Much can change the stage, and nobody who does has to think of marks.</summary>
    protected override void OnFrame()
    {
        if (data != null && IsThere != _isMarked) ShowMark();
    }

    protected virtual void ShowAsset(WebTextureLoader pictures)
    {
        text.Text = data.displayName;
        none.Active = data.thumbnail == "";
        if (FilterPictures.Serve(data.ToModel()) && InParents<PickerSheet>().OrNull() is { } sheet)
            ShowFilter(sheet.Filters, pictures).Forget();
        else ShowIcon(pictures);
    }

    /// <summary>The room holds the picture until it ends: a picker that opens again has it at once.</summary>
    protected void ShowIcon(WebTextureLoader pictures)
    {
        icon.Load(pictures, data.thumbnail);
        if (RoomManager.Instance.InRoom) RoomManager.Instance.RoomTextureLoader.GetTexture(data.thumbnail);
    }

    /// <summary>Applies it, and answers whether that worked.</summary>
    protected virtual Task<bool> Apply(ProduceAssetModel model) =>
        Produce.ProduceAssetManager.Instance.ParseProduceCell(model);

    /// <summary>On the portrait of the user; who has none sees a sample.</summary>
    async Task ShowFilter(FilterPictures filters, WebTextureLoader pictures)
    {
        var filter = data;
        icon.Texture = null;
        var picture = await filters.Get(filter.ToModel());
        if (!this || data != filter) return;
        if (!picture)
        {
            ShowIcon(pictures);
            return;
        }

        (icon.Texture, none.Active) = (picture, false);
    }

    async Task Choose()
    {
        // The cell may show something else by the time it is applied.
        var (asset, list, sheet) = (data, _list, InParents<PickerSheet>());
        var applied = await Apply(asset.ToModel());
        if (list) list.RefreshActiveCellViews();
        if (applied && sheet) sheet.OnApplied(asset);
    }
}
