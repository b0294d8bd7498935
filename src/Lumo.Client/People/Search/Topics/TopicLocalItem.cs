namespace Lumo.App.Topic;

/// <summary>One recent text.</summary>
public class TopicLocalItem : Component
{
    public float minWidth = 146, maxWidth = 471;
    public Button chip;
    public Label text;
    public Image topicSymbol;

    /// <summary>On both sides.</summary>
    public float padding;

    /// <summary>What the sign of a topic takes, the gap behind it included.</summary>
    public float symbolWidth;

    /// <summary>How wide the chip has to be. A text that is too long for it ends in dots.</summary>
    public float GetWidthByText(string msg, bool isTopic) =>
        Math.Clamp(2 * padding + (isTopic ? symbolWidth : 0) + text.Measure(msg).X, minWidth, maxWidth);

    public void SetText(string msg, bool isTopic)
    {
        text.Text = msg;
        topicSymbol.Object.Active = isTopic;
    }
}
