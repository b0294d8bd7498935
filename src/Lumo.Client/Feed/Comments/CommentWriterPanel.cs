using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>A page with comments and, at its foot, the field in which the next one is written.</summary>
public abstract class CommentWriterPanel : BasePanel
{
    const string NoReply = "0";

    public TextInput sendMessageInput;
    public Button sendCommentButton, closeButton;
    public Image sendIcon;
    public TextGraphic commentCountText;

    /// <summary>The comment that the next text answers; none answers what the page is about.</summary>
    CommentDataSingleInstanced? tempComment;

    /// <summary>Where the answer goes in the list.</summary>
    int index;

    string Texts => $"{GetType().Name}/DoSendComment/";

    public override void OnUnload() => sendMessageInput.Get<LumoTextInputControl>()!.DeselectInputField();

    /// <summary>What is to be written, before anything is.</summary>
    protected abstract string HintFor(CommentDataSingleInstanced? answered);

    protected abstract Task<ResultWithCodeAndData<CommentData>> Send(string text, CommentDataSingleInstanced? answered);

    /// <param name="index">Of the row behind the answered comment; 0 without one.</param>
    protected abstract void Show(CommentData sent, int index);

    protected void InitField()
    {
        closeButton.Clicked.Add(Close);
        sendCommentButton.Clicked.Add(SendComment);
        sendMessageInput.Submitted.Add(_ => SendComment().Forget());
        sendMessageInput.Changed.Add(ChangeButtonSprite);
        sendMessageInput.EndEdit.Add(text =>
        {
            if (text == "") StopAnswering();
        });
        commentCountText.Object.Active = false;
        ChangeButtonSprite("");
        StopAnswering();
    }

    /// <summary>The user goes on to write.</summary>
    protected void StartWriting(CommentDataSingleInstanced? answered, int index = 0)
    {
        Answer(answered, index);
        sendMessageInput.Activate();
    }

    protected void StopAnswering() => Answer(null);

    protected void ShowCount(string text)
    {
        commentCountText.Text = text;
        commentCountText.Object.Active = true;
    }

    void Answer(CommentDataSingleInstanced? comment, int index = 0)
    {
        (tempComment, this.index) = (comment, index);
        sendMessageInput.Placeholder!.Text = HintFor(comment);
    }

    void ChangeButtonSprite(string text)
    {
        var shared = UIDefaultResources.Instance;
        sendIcon.Sprite = text == "" ? shared.disabledSendButtonIcon : shared.enabledSendButtonIcon;
    }

    async Task SendComment()
    {
        var (text, answered, place) = (sendMessageInput.Text, tempComment, index);
        if (text == "") Say($"{Texts}Toast");
        if (string.IsNullOrWhiteSpace(text))
        {
            sendMessageInput.Text = "";
            return;
        }

        var result = await Dialogs.WhileLoading(Send(text, answered));
        if (!Alive) return;
        if (result is { Ok: true, data: { } sent })
        {
            Say($"{Texts}Toast1");
            CommentCounts.Sent(sent);
            Show(sent, place);
        }
        else
        {
            Dialogs.Toast(result.error, 2);
            if (result.code == NoReply) return;
        }

        sendMessageInput.Text = "";
        StopAnswering();
        sendMessageInput.Get<LumoTextInputControl>()!.DeselectInputField();
    }
}
