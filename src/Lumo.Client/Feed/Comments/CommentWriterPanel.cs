using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>A page with comments and, at its foot, the field in which the next one is written.</summary>
public abstract class CommentWriterPanel : BasePanel
{
    public TextInput sendMessageInput;
    public Button sendCommentButton, closeButton;
    public Image sendIcon;
    public TextGraphic commentCountText;

    /// <summary>What was begun and not sent since the program started, also on pages that have been closed.</summary>
    static readonly Dictionary<Place, string> _begun = [];

    /// <summary>The comment that the next text answers; none answers what the page is about.</summary>
    CommentDataSingleInstanced? _tempComment;

    long _subject;

    static CommentWriterPanel() => Loop.OnReset(_begun.Clear);

    Place Here => new(DataManager.Instance.userInfo?.id, GetType(), _subject, _tempComment?.id);

    string Texts => $"{GetType().Name}/DoSendComment/";

    public override void OnUnload()
    {
        _begun[Here] = sendMessageInput.Text;
        sendMessageInput.Get<LumoTextInputControl>()!.DeselectInputField();
    }

    /// <summary>What is to be written, before anything is.</summary>
    protected abstract string HintFor(CommentDataSingleInstanced? answered);

    protected abstract Task<ResultWithCodeAndData<CommentData>> Send(string text, CommentDataSingleInstanced? answered);

    protected abstract void Show(CommentData sent, CommentDataSingleInstanced? answered);

    /// <summary>The server no longer has what the text was about.</summary>
    protected abstract Task Lose(CommentDataSingleInstanced? answered);

    /// <summary>What was to be said to a comment that has gone can still be said to all.</summary>
    protected void SayToAll(CommentDataSingleInstanced answered)
    {
        if (_tempComment != answered) return;
        _tempComment = null;
        sendMessageInput.Placeholder!.Text = HintFor(null);
    }

    /// <param name="subject">The id of what the page is about.</param>
    protected void InitField(long subject)
    {
        _subject = subject;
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

        // The field takes the height that a text needs in its width.
        Ui.Rebuild(sendMessageInput.Rect);
        sendMessageInput.Text = _begun.GetValueOrDefault(Here, "");
        StopAnswering();
    }

    /// <summary>The user goes on to write.</summary>
    protected void StartWriting(CommentDataSingleInstanced? answered)
    {
        Answer(answered);
        sendMessageInput.Activate();
    }

    /// <summary>There is nothing left to write about.</summary>
    /// <param name="why">None when the user knows.</param>
    protected async Task CloseAsGone(string? why)
    {
        await Wait.Until(() => !Panels.PanelChanging);
        if (!this || Panels.currentPanel != this) return;
        Close();
        if (why != null) Dialogs.Toast(why, 2);
    }

    protected void StopAnswering() => Answer(null);

    protected void ShowCount(string text)
    {
        commentCountText.Text = text;
        commentCountText.Object.Active = true;
    }

    /// <summary>Each text stays with the one for whom it was begun.</summary>
    void Answer(CommentDataSingleInstanced? comment)
    {
        if (comment != _tempComment)
        {
            _begun[Here] = sendMessageInput.Text;
            _tempComment = comment;
            sendMessageInput.Text = _begun.GetValueOrDefault(Here, "");
        }

        sendMessageInput.Placeholder!.Text = HintFor(comment);
    }

    void ChangeButtonSprite(string text)
    {
        var shared = UIDefaultResources.Instance;
        sendIcon.Sprite = text == "" ? shared.disabledSendButtonIcon : shared.enabledSendButtonIcon;
    }

    async Task SendComment()
    {
        var (text, answered) = (sendMessageInput.Text, _tempComment);
        if (text == "") Say($"{Texts}Toast");
        if (string.IsNullOrWhiteSpace(text))
        {
            sendMessageInput.Text = "";
            return;
        }

        var result = await Dialogs.WhileLoading(Send(text, answered));
        if (!Alive) return;
        if (result is not { Ok: true, data: { } sent })
        {
            // The text stays, to be changed or sent again.
            Dialogs.Toast(result.error, 2);
            if (result.code == LumoNetCode.Gone) await Lose(answered);
            return;
        }

        Say($"{Texts}Toast1");
        CommentCounts.Sent(sent);
        Show(sent, answered);
        sendMessageInput.Text = "";
        StopAnswering();
        sendMessageInput.Get<LumoTextInputControl>()!.DeselectInputField();
    }

    /// <summary>For whom a text was begun.</summary>
    /// <param name="Subject">What the page is about.</param>
    readonly record struct Place(long? Writer, Type Page, long Subject, long? Answered);
}
