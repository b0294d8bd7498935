namespace Lumo;

public enum UIScrollViewLoadDataResultState { Success, Failed, Canceled }

/// <summary>One page. A success without entries is an empty list, or the end of one.</summary>
public class UIScrollViewLoadDataResult(UIScrollViewLoadDataResultState state, List<UIScrollViewData>? dataList = null)
{
    public UIScrollViewLoadDataResultState state = state;
    public List<UIScrollViewData>? dataList = dataList;
}
