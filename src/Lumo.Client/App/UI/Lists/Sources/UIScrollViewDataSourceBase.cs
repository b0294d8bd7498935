namespace Lumo;

/// <summary>Loads the pages of the list on its object. By itself it has nothing to say: the list ignores its answers.</summary>
public class UIScrollViewDataSourceBase : Component
{
    public virtual Task<UIScrollViewLoadDataResult> RefreshData() => Nothing();

    public virtual Task<UIScrollViewLoadDataResult> LoadMoreData() => Nothing();

    /// <summary>Lets a running load end as cancelled.</summary>
    public virtual void CancelLoad()
    {
    }

    static async Task<UIScrollViewLoadDataResult> Nothing()
    {
        await Wait.FrameEnd();
        return new(UIScrollViewLoadDataResultState.Canceled);
    }
}
