namespace Lumo.App.Topic;

/// <summary>Fills a list with topics, and with the row of recent texts.</summary>
public class TopicScrollController : ListController
{
    public TopicCell topicCellView;
    public TopicLocalCell topicLocalCellView;

    /// <summary>The screen that hears of what is chosen.</summary>
    public ILocalDataHandler panel;

    public override ListCell? GetCellForData(object? data) => data is not VerticalItemData item ? null
        : item.topicType == VerticalItemData.Recent ? topicLocalCellView
        : topicCellView;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data) =>
        ((TopicBasicCell)cell).SetData((VerticalItemData)data.data!, panel);
}
