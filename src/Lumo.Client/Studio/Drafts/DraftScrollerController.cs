using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>Feeds the draft panel's list, newest first, and knows which drafts are ticked.</summary>
public class DraftScrollerController : Component, IListSource
{
    const float ToastTime = 2;

    public DraftCell cellTemplate;

    readonly WebTextureLoader _textureLoader = new(64);
    readonly HashSet<DraftData> _draftDatas = [];
    List<DraftCellData[]> _draftDataList = [];
    bool _selecting;

    public event Action? TicksChanged;

    public bool AnyTicked => _draftDatas.Count > 0;

    /// <summary>Builds the rows from the store, with nothing ticked; the list keeps its place.</summary>
    public void AppendCellData()
    {
        _draftDatas.Clear();
        _draftDataList =
        [
            .. DraftDataManager.Instance.DraftDict.Values.Reverse()
                .Select(draft => new DraftCellData(draft, DraftDataCallBack))
                .Chunk(cellTemplate.draftRowCells.Length)
        ];
        var scroller = Get<ListScroller>()!;
        if (scroller.Source == null) scroller.Source = this;
        scroller.Reload(refreshVisible: true, keepPosition: true);
    }

    public void OpenOrCloseToggle(bool isOpen)
    {
        _selecting = isOpen;
        AppendCellData();
    }

    public void Delete()
    {
        if (!AnyTicked)
        {
            UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.DraftScrollerController_Delete_Toast), ToastTime);
            return;
        }

        foreach (var draft in _draftDatas) DraftDataManager.Instance.DeleteDraftPhoto(draft.assetName);
        AppendCellData();
    }

    public int Count(ListScroller scroller) => _draftDataList.Count;

    public float Size(ListScroller scroller, int index) => cellTemplate.Rect.Area.Height;

    public ListCell? Cell(ListScroller scroller, int dataIndex, int cellIndex)
    {
        var cell = (DraftCell)scroller.Take(cellTemplate);
        cell.SetData(_draftDataList[dataIndex], _textureLoader, _selecting);
        return cell;
    }

    protected override void OnDestroyed() => _textureLoader.CleanCache();

    void DraftDataCallBack(DraftData data, bool isOn)
    {
        if (isOn ? _draftDatas.Add(data) : _draftDatas.Remove(data)) TicksChanged?.Invoke();
    }
}
