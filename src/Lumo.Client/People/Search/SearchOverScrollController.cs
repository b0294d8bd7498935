using Lumo.App.Topic;

namespace Lumo.App.Search;

/// <summary>Fills a list with the people or topics that were found.</summary>
public class SearchOverScrollController : ListController
{
    public TopicCell topicCellView;
    public SearchUserCell searchUserCellView;

    /// <summary>The screen that hears of a chosen topic.</summary>
    public ILocalDataHandler? panel;

    /// <summary>No answer has come yet.</summary>
    public bool IsWaiting { get; private set; }

    public override void Init(UIScrollView scrollView)
    {
        base.Init(scrollView);
        scrollView.Refreshed += state => IsWaiting &= state == UIScrollViewLoadDataResultState.Canceled;
    }

    /// <summary>For another search: forgets what was found before.</summary>
    public void Restart()
    {
        IsWaiting = true;
        Clear();
        List.ReloadWhenFree();
    }

    public override ListCell? GetCellForData(object? data) => data switch
    {
        VerticalItemData => topicCellView,
        FansFeedData => searchUserCellView,
        _ => null
    };

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        if (cell is TopicCell topic) topic.SetData((VerticalItemData)data.data!, panel!);
        else ((SearchUserCell)cell).SetData((FansFeedData)data.data!, Pictures);
    }
}
