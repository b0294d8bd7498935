namespace Lumo.App.Topic;

/// <summary>A row in a list of topics.</summary>
public abstract class TopicBasicCell : ListCell
{
    public Label txtTitle;

    protected VerticalItemData topicData { get; private set; }

    protected ILocalDataHandler panel { get; private set; }

    public void SetData(VerticalItemData data, ILocalDataHandler panel)
    {
        (topicData, this.panel) = (data, panel);
        SetSelfInfo();
    }

    protected abstract void SetSelfInfo();
}
