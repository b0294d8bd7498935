using Lumo.App.Panel;

namespace Lumo;

/// <summary>The base of controllers: it owns the pictures of the rows, and says why there are none.</summary>
public abstract class ListController : UIScrollViewControllerBase
{
    /// <summary>Shown while the list has been loaded and is empty.</summary>
    public SceneObject? emptyInfo;

    /// <summary>Shown when the first page could not be loaded. A list with a "RetryHead" needs none.</summary>
    public RetryPanel? internetErrorInfo;

    bool _loaded;

    protected WebTextureLoader Pictures { get; } = new(32);

    protected UIScrollView List { get; private set; } = null!;

    public override void Init(UIScrollView scrollView)
    {
        List = scrollView;
        scrollView.Refreshed += state => _loaded |= state == UIScrollViewLoadDataResultState.Success;
        if (internetErrorInfo) _ = new RetryCover(scrollView, internetErrorInfo);
    }

    /// <summary>Leaves nothing on the screen, also no word that there is nothing.</summary>
    protected void Clear()
    {
        _loaded = false;
        List.ClearDataList();
        List.RefreshInPlace();
    }

    protected override void OnLate()
    {
        if (emptyInfo) emptyInfo.Active = _loaded && List.dataList.Count == 0;
    }

    protected override void OnDestroyed() => Pictures.CleanCache();
}
