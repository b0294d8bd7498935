using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Turns the announced pages one at a time, and always comes to rest with one in the middle.</summary>
public class HomePagePopupController : Component, IListSource, IBeginDrag, IEndDrag
{
    const float PageShare = 0.83333f, Middle = 0.5f, TurningDrag = 200, TurnSeconds = 0.3f;

    public HomePagePopupCell cellPrefab;
    public ListScroller scroller;

    readonly WebTextureLoader _webTextureLoader = new(16);
    List<HomePagePopupData> _items = [];
    Action<int>? _onPageChanged;
    float _startPos;

    /// <summary>The page in the middle, or on its way there.</summary>
    public int startIndex { get; private set; }

    /// <summary>The pages are being dragged or are turning.</summary>
    public bool isDrag => scroller.Moving;

    /// <param name="onPageChanged">
    /// Told whenever a page has come to rest, also the first and the same one again.
    /// </param>
    public void Init(List<HomePagePopupData> pages, Action<int>? onPageChanged)
    {
        if (pages.Count == 0) return;
        (_items, _onPageChanged, scroller.Source) = (pages, onPageChanged, this);
        scroller.Area.Inertia = false;
        scroller.Reload();
        TurnTo(0, seconds: 0);
    }

    /// <summary>Stays on the first or last page when there is no such page.</summary>
    public void TurnTo(int index, float seconds = TurnSeconds)
    {
        startIndex = Math.Clamp(index, 0, _items.Count - 1);
        scroller.JumpTo(startIndex, Middle, Middle, withSpacing: false, seconds,
            done: () => _onPageChanged?.Invoke(startIndex));
    }

    public void OnBeginDrag(PointerEvent e) => _startPos = scroller.Position;

    public void OnEndDrag(PointerEvent e)
    {
        var moved = scroller.Position - _startPos;
        TurnTo(startIndex + (Math.Abs(moved) > TurningDrag ? Math.Sign(moved) : 0));
    }

    public int Count(ListScroller s) => _items.Count;

    public float Size(ListScroller s, int index) => PageShare * UIPanelManager.Instance.PanelRoot.Area.Width;

    public ListCell Cell(ListScroller s, int dataIndex, int cellIndex)
    {
        var cell = (HomePagePopupCell)s.Take(cellPrefab);
        cell.Object.Name = $"{dataIndex}Cell";
        cell.SetData(_items[dataIndex], _webTextureLoader);
        return cell;
    }

    protected override void OnDestroyed() => _webTextureLoader.CleanCache();
}
