namespace Lumo.App.Tool;

/// <summary>The one box with a text field on the panels' layer. Both buttons report the text and close it.</summary>
public class AlertMessageBox : Component
{
    public Label title;
    public TextInput message;
    public Button trueButton, falseButton;
    public Label trueText, falseText;

    Action<string>? _trueCall, _falseCall;

    public void ShowMessage(
        string title, string defaultMessage, string trueText, string falseText, Action<string>? trueCall,
        Action<string>? falseCall, bool canInput = false)
    {
        message.Text = "";
        message.Interactable = canInput;
        if (message.Placeholder != null) message.Placeholder.Text = defaultMessage;
        (this.title.Text, this.trueText.Text, this.falseText.Text) = (title, trueText, falseText);
        (_trueCall, _falseCall) = (trueCall, falseCall);
    }

    protected override void OnStarted()
    {
        trueButton.Clicked.Add(() => Answer(_trueCall));
        falseButton.Clicked.Add(() => Answer(_falseCall));
    }

    // Closed first, so that an answer may fail, or ask the next question.
    void Answer(Action<string>? call)
    {
        var text = message.Text;
        Object.Active = false;
        call?.Invoke(text);
    }
}
