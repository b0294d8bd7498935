using System.Diagnostics.CodeAnalysis;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.App;

/// <summary>The stickers over the stage: at most five pictures and five texts, one of them selected.</summary>
public class StickersControl : Singleton<StickersControl>
{
    const int MostOfAKind = 5, OfText = 5, OfPicture = 6;
    const string canvasName = "StickerCanvas";

    /// <summary>Of their size: how near two stickers may be, which are empty at their edges.</summary>
    const float LeastApart = 0.85f;

    /// <summary>For the handles of the border, beyond a sticker's edge.</summary>
    const float HandleRoom = 48;

    /// <summary>Begins each text where all of them travel as one.</summary>
    const string TextMark = "‡";

    readonly List<StickerBase> _stickers = [];

    /// <summary>Counts up when the stickers that are still loading are no longer wanted.</summary>
    int _clearings;

    UI_Event? _event;

    public StickerBase? selectedSticker { get; private set; }

    public Node? MainCanvas => field = field.OrNull() ?? SceneObject.Find(canvasName).OrNull()?.Node;

    public StickerBorder Border =>
        field = field.OrNull() ?? Make("Border", Sheet).InChildren<StickerBorder>(inactive: true)!;

    /// <summary>Input on the sticker canvas.</summary>
    public bool CanvasRaycast
    {
        set
        {
            MainCanvas.OrNull()?.Get<PointerGate>().OrNull()?.Enabled = value;
            MissFocus();
            var popups = UIPopupPanelManager.Instance;
            if (popups.FindPanelWithPanelType(ScreenName.TextStickerSettingPopupPanel))
                popups.PopPanel(ScreenName.TextStickerSettingPopupPanel);
        }
    }

    /// <summary>As <see cref="Camera.Covered"/>, so that each sticker keeps its place on the stage.</summary>
    internal float Covered { set => Sheet.OrNull()?.LocalScale = new Vector3(1 - value, 1 - value, 1); }

    /// <summary>Holds the stickers, and keeps its upper edge when it shrinks.</summary>
    RectNode? Sheet => field = field.OrNull() ?? MainCanvas.OrNull()?.Find("stickers") as RectNode;

    /// <summary>A failure is told to the user.</summary>
    public async Task<bool> AddNewSticker(ProduceAssetModel? parseData)
    {
        if (parseData?.assetAddress is not { Length: > 0 } address)
            return Refuse(LocaleKey.StickersControl_AddNewSticker_Toast1);
        if (parseData.assetType is OfText or OfPicture && IsFull(isText: parseData.assetType == OfText))
            return Refuse(LocaleKey.StickersControl_AddNewSticker_Toast, 2);

        var clearings = _clearings;
        var loading = AssetManager.Instance.InstantiateAsync<StickerBase>(address, Sheet, AssetLoadMode.Silent);
        var sticker = (await UIDialogManager.Instance.WhileLoading(
            loading, new() { assets = [address] }, () => _clearings++)).asset;
        if (!sticker && clearings == _clearings) return Refuse(LocaleKey.StickersControl_AddNewSticker_Toast1);
        if (clearings != _clearings || !AddItem(sticker))
        {
            AssetManager.Instance.DestroyInstance(sticker);
            return false;
        }

        sticker.Address = address;
        PutBesideOthers(sticker);
        Get_Event().Object.Active = true;
        return true;
    }

    /// <summary>Puts it into the middle of the canvas; false when there are enough of its kind.</summary>
    public bool AddItem([NotNullWhen(true)] StickerBase? sticker)
    {
        if (!sticker)
        {
            EngineLog.Warn("传入了未知类型");
            return false;
        }

        var isText = sticker is TextStickerItem;
        if (IsFull(isText))
        {
            EngineLog.Warn(isText ? "文字贴纸已达到数量上限" : "贴纸已达到数量上限");
            var message = isText ? LocaleKey.StickersControl_AddItem_Toast1 : LocaleKey.StickersControl_AddItem_Toast;
            return Refuse(message, 2);
        }

        sticker.Object.Active = true;
        sticker.Node.SetParent(Sheet, keepWorld: false);
        sticker.Rect.AnchoredPosition = Vector2.Zero;
        _stickers.Add(sticker);
        return true;
    }

    /// <summary>Brings it to the front, inside the border.</summary>
    public void SetSelectSticker(StickerBase? sticker)
    {
        if (!sticker || sticker == selectedSticker) return;
        MissFocus();
        Border.Object.Active = true;
        Border.Take(sticker);
        selectedSticker = sticker;

        // From the first press on the stage camera leaves the finger alone.
        Ui.Select(Border.Object);
    }

    /// <summary>Deselects. The sticker stays as it shows.</summary>
    public void MissFocus()
    {
        if (selectedSticker && Sheet) Border.Release(Sheet);
        SetSelectEmpty();
    }

    public void SetSelectEmpty() => selectedSticker = null;

    /// <summary>Removes the selected sticker.</summary>
    public void DeleteItem()
    {
        if (selectedSticker.OrNull() is not { } sticker) return;
        MissFocus();
        _stickers.Remove(sticker);
        AssetManager.Instance.DestroyInstance(sticker);
    }

    /// <summary>Stickers keep the place in front that they got when they were selected.</summary>
    public void RestoreLayer()
    {
    }

    public void ClearAll()
    {
        _clearings++;
        MissFocus();
        foreach (var sticker in _stickers) AssetManager.Instance.DestroyInstance(sticker);
        _stickers.Clear();
        DeleteEvent();
    }

    /// <summary>The address of the one that came last, of texts or of pictures; none without one.</summary>
    public string? Newest(bool isText) =>
        _stickers.FindLast(sticker => sticker is TextStickerItem == isText).OrNull()?.Address;

    /// <summary>Those whose text is not empty; none when there are none.</summary>
    public List<TextStickerItem>? GetTextSticker()
    {
        var written = _stickers.OfType<TextStickerItem>().Where(sticker => sticker.inputText.Text != "").ToList();
        return written is [] ? null : written;
    }

    /// <summary>All texts in one, as it travels with a post.</summary>
    public string GetText() =>
        string.Concat((GetTextSticker() ?? []).Select(sticker => TextMark + sticker.inputText.Text));

    /// <summary>Lies behind the stickers: a press beside them deselects.</summary>
    public UI_Event Get_Event()
    {
        if (_event) return _event;
        var catcher = Make("UI_event", MainCanvas);
        catcher.Node.SiblingIndex = 1;
        _event = catcher.InChildren<UI_Event>(inactive: true)!;
        _event.pointDown_event += _ => MissFocus();
        return _event;
    }

    public void DeleteEvent() => _event.OrNull()?.Object.Active = false;

    internal void ShowPlaceholders(bool on)
    {
        foreach (var text in _stickers.OfType<TextStickerItem>()) text.ShowPlaceholder(on);
    }

    static bool Refuse(string key, float seconds = 3)
    {
        UIDialogManager.Instance.Toast(Locale.GetText(key), seconds);
        return false;
    }

    /// <summary>
    /// The places for a new sticker, the best one first: the buttons lie below the middle, and who is on the stage stands in it.
    /// </summary>
    static IEnumerable<Vector2> Places(Vector2 size, Vector2 canvas)
    {
        var count = (int)(canvas.Y / size.Y - 1) / 2;
        int[] rows = [.. Enumerable.Range(0, count + 1), .. Enumerable.Range(1, count).Select(static row => -row)];
        var aside = Math.Min(size.X, (canvas.X - size.X) / 2 - HandleRoom);
        return [Vector2.Zero, .. aside < LeastApart * size.X ? [] : In(aside, -aside), .. In(0)];

        IEnumerable<Vector2> In(params float[] columns) =>
            from row in rows from column in columns select new Vector2(column, row * size.Y);
    }

    /// <summary>It stays in the middle when there is no room left.</summary>
    void PutBesideOthers(StickerBase sticker)
    {
        Ui.Rebuild(sticker.Rect);
        var (size, sheet) = (sticker.ShownSize, Sheet!);
        var others = _stickers.Where(other => other != sticker).Select(other => (
            Place: sheet.PointToLocal(other.Node.Position).AsVector2() - sheet.Area.Center, Size: other.ShownSize)).ToList();
        sticker.Rect.AnchoredPosition = Places(size, sheet.Area.Size).FirstOrDefault(place => !others.Exists(other =>
        {
            var (apart, least) = (Vector2.Abs(other.Place - place), LeastApart / 2 * (other.Size + size));
            return apart.X < least.X && apart.Y < least.Y;
        }));
    }

    bool IsFull(bool isText) => _stickers.Count(sticker => sticker is TextStickerItem == isText) >= MostOfAKind;

    static SceneObject Make(string template, Node? parent) =>
        EngineObject.Copy(Assets.Load<SceneObject>("Sticker/" + template)!, parent);
}
