namespace Lumo;

/// <summary>Loads the pages of the list on its object. Its own answers are ignored by the list.</summary>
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
