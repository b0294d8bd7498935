using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>One thing to shoot with. A tap applies it at once; a longer press does not.</summary>
public class CreateCommonSmallCell : Component, IPointerDown, IPointerClick
{
    public RawImageControl icon;
    public RichLabel text;
    public Image selectedIcon;

    /// <summary>Stands for an entry without a picture, which takes away what is there.</summary>
    public SceneObject none;

    /// <summary>The key under which the choice is remembered.</summary>
    public string _listName = "";

    public float max_holdTime = 0.3f;

    UIScrollView _list;
    double _pressedAt;
    long _pressedIn;

    public CreateAMD_CommonData data { get; private set; }

    protected virtual bool MayChoose => true;

    static CurrentCellData Choices => CurrentCellData.Instance;

    public virtual void SetData(CreateAMD_CommonData asset, WebTextureLoader pictures, UIScrollView list)
    {
        (data, _list) = (asset, list);
        ShowAsset(pictures);
        ShowMark();
    }

    /// <summary>Shows whether it is the chosen one.</summary>
    public virtual void ShowMark() => selectedIcon.Object.Active = data != null && Choices.GetCurrent(KeyOf(data)) == data.id;

    public void OnPointerDown(PointerEvent e) => (_pressedAt, _pressedIn) = (Clock.Real, Clock.Frame);

    public void OnPointerClick(PointerEvent e)
    {
        // One long frame between press and release does not make a long press.
        var isTap = Clock.Frame <= _pressedIn + 1 || Clock.Real - _pressedAt < max_holdTime;
        if (isTap && MayChoose) Choose().Forget();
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

    string KeyOf(CreateAMD_CommonData asset) => CurrentCellData.KeyOf(_listName, asset.loadingType);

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
        var (asset, key, list, sheet) = (data, KeyOf(data), _list, InParents<PickerSheet>());
        Choices.SetLast(key, Choices.GetCurrent(key), Choices.GetCurrentDisplayName(key));
        Choices.SetCurrent(key, asset.id, asset.displayName);
        var applied = await Apply(asset.ToModel());

        // A later choice stands, whatever became of this one.
        if (!applied && Choices.GetCurrent(key) == asset.id)
            Choices.SetCurrent(key, Choices.GetLast(key), Choices.GetLastDisplayName(key));
        if (list) list.RefreshActiveCellViews();
        if (applied && sheet) sheet.OnApplied();
    }
}
