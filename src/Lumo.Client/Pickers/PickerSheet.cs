using Lumo.App.Data;
using Lumo.App.Panel;
using static Lumo.UIScrollViewLoadDataResultState;

namespace Lumo.App.CreatePanel;

/// <summary>
/// The sheet of a picker: tabs, and below them one list for each tab. A list is made when its tab is first chosen, and
/// keeps its place from then on.
/// </summary>
public class PickerSheet : Component
{
    const float SlideSeconds = 0.4f, ToastSeconds = 2;

    public RectNode list_Panel, list;
    public Button backButton;
    public TabScrollController tabs;

    /// <summary>Takes the touches while two lists slide.</summary>
    public UiGroup maskCanvas;

    /// <summary>In the place of the lists when there are no tabs.</summary>
    public RetryPanel tabsRetry;

    readonly Dictionary<string, UIScrollView> _lists = [];
    UIScrollView _template;
    string _category;
    UIScrollView? _shown;
    int _index;

    /// <summary>This one of the picker has been applied.</summary>
    public event Action<CreateAMD_CommonData>? Applied;

    public FilterPictures Filters { get; } = new();

    /// <param name="template">The kind of list. Its source is an <see cref="ITabSource"/>.</param>
    /// <param name="category">The name under which the server keeps the tabs.</param>
    public void Use(UIScrollView template, string category)
    {
        (_template, _category) = (template, category);
        tabs.Chosen = Show;
    }

    /// <summary>Loads the tabs and the first list that shows.</summary>
    public async Task Open()
    {
        if (_shown) return;
        var again = tabsRetry.Object.Active;
        tabsRetry.Wait();
        var loaded = await tabs.Load(_category);
        if (!this) return;

        tabsRetry.Object.Active = !loaded;
        if (loaded) return;

        tabsRetry.Init(retry: () => Open().Forget());
        if (again) SayStillMissing(LocaleKey.ErrorPage_ResgesterRefreshEndEvent_tab_scrollView_onErrorRefresh_Toast);
    }

    internal void OnApplied(CreateAMD_CommonData asset)
    {
        if (_shown) CurrentCellData.Instance.LastLists[_category] = _shown.Name;
        Applied?.Invoke(asset);
    }

    protected override void OnDestroyed() => Filters.Dispose();

    static void SayStillMissing(string key) => UIDialogManager.Instance.Toast(Locale.GetText(key), ToastSeconds);

    void Show(TabData tab, int index)
    {
        var coming = _lists.GetValueOrDefault(tab.listName);
        if (coming && coming == _shown) return;
        var isNew = !coming;
        if (isNew) coming = _lists[tab.listName] = Make(tab);

        coming!.Object.Active = true;
        if (_shown) Slide(_shown, coming, index > _index ? 1 : -1, isNew);
        else if (isNew) coming.LoadLatestData();
        (_shown, _index) = (coming, index);
    }

    UIScrollView Make(TabData tab)
    {
        var made = Copy(_template, list);
        made.Name = tab.listName;
        ((ITabSource)made.Get<UIScrollViewDataSourceBase>()!).ListName = tab.listName;
        var failed = false;
        made.Refreshed += state =>
        {
            if (failed && state == Failed)
                SayStillMissing(LocaleKey.ErrorPage_ResgesterRefreshEndEvent_scrollView_onErrorRefresh_Toast);
            failed = state == Failed;
        };
        return made;
    }

    /// <summary>The first page of a new list is asked for when it stands, so that nothing stumbles.</summary>
    void Slide(UIScrollView going, UIScrollView coming, int side, bool isNew)
    {
        var width = list.Area.Width;
        maskCanvas.BlocksPointers = true;
        going.Rect.MoveXTo(-side * width, SlideSeconds).OnDone(() => going.Object.Active = false);
        coming.Rect.AnchoredPosition = new(side * width, 0);
        coming.Rect.MoveXTo(0, SlideSeconds).OnDone(() =>
        {
            maskCanvas.BlocksPointers = false;
            if (isNew) coming.LoadLatestData();
        });
    }
}
