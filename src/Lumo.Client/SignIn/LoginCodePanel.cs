using Lumo.App.Data;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>Takes the code into its boxes, signs in with the last character, and offers a new code in time.</summary>
public class LoginCodePanel : SlidingPanel
{
    const int CodeLength = 4;

    /// <summary>Invisible, over the boxes.</summary>
    public TextInput codeInput;

    public Label[] codeText = [];

    /// <summary>One for each box; that of the next character is shown.</summary>
    public RectNode[] codeMark = [];

    public Button loginButton, buttonBack, againButton;
    public Label timeText, toolTip;
    public LocalMessage message;

    /// <summary>Holds the countdown.</summary>
    public bool parse;

    /// <summary>The seconds until a new code can be asked for.</summary>
    [NonSerialized] public float tempTime;

    internal DateTime? pauseTime;

    LoginWay? _way;
    int _shownSeconds = -1;
    bool _signingIn, _signedIn;

    protected override TextInput Field => codeInput;

    public override void OnLoad(object? data)
    {
        if (data is not LoginWay way) return;
        _way = way;
        loginButton.Clicked.Add(() => Login().Forget());
        againButton.Clicked.Add(() => AgainSendCode().Forget());
        buttonBack.Clicked.Add(Back);
        message.fillButton.Clicked.Add(() => codeInput.Text = message.messageCode.Text);
        codeInput.Changed.Add(CheckCode);
        codeInput.Selected.Add(text => codeInput.Caret = text.Length);
        againButton.Object.Active = false;
        toolTip.Text = Locale.GetText(LocaleKey.LoginCodePanel_OnLoad_toolTip_text, way.phoneNumber);
    }

    public override void OnBeforeEnter()
    {
        codeInput.Text = "";
        CheckCode("");
        tempTime = _way?.time ?? 0;
        ShowMessage().Forget();
    }

    // A used code is no place to come back to: the next step leads back to the phone number.
    public override void OnExit()
    {
        if (_signedIn && !DataManager.Instance.IsComplete) LeaveTheStack().Forget();
    }

    public void Back() => Panels.PopPanel();

    public void CheckCode(string text)
    {
        for (var i = 0; i < codeText.Length; i++)
        {
            codeText[i].Text = i < text.Length ? text[i..(i + 1)] : "";
            codeMark[i].Object.Active = i == text.Length;
        }

        loginButton.Interactable = text.Length == CodeLength;
        if (loginButton.Interactable) Login().Forget();
    }

    public async Task Login()
    {
        // The loading dialog holds back the pointer, but not the keys.
        if (_way == null || _signingIn) return;
        (_signingIn, loginButton.Interactable) = (true, false);
        try
        {
            var result = await Dialogs.WhileLoading(DataManager.Instance.Login(_way.phoneNumber, codeInput.Text));
            _signedIn = result is { Ok: true, success: true };
            if (_signedIn) LoginManager.Instance.LoginSuccess();
            else Refuse(result.error, 2);
        }
        finally
        {
            _signingIn = false;
        }
    }

    public async Task AgainSendCode()
    {
        if (_way == null) return;
        var sent = await Dialogs.WhileLoading(LoginWay.SendCode(_way.phoneNumber));
        if (sent is not { Ok: true, data: true })
        {
            Refuse(sent.error, 3);
            return;
        }

        Say(LocaleKey.LoginCodePanel_AgainSendCode_Toast);
        _way.time = LoginWay.NewCodeSeconds;
        OnBeforeEnter();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (parse) return;
        var over = tempTime <= 0;
        if (over) message.messageCard.Active = false;
        (againButton.Object.Active, timeText.Object.Active) = (over, !over);
        if (over) return;

        if (_shownSeconds != (int)tempTime)
        {
            _shownSeconds = (int)tempTime;
            timeText.Text = Locale.GetText(LocaleKey.LoginCodePanel_OnTick_timeText_text, _shownSeconds);
        }

        tempTime -= Clock.Delta;
    }

    // No frames run during a pause, but the code goes on ageing.
    protected override void OnPaused(bool paused)
    {
        if (!paused && pauseTime is { } since) tempTime -= (int)(DateTime.UtcNow - since).TotalSeconds;
        pauseTime = paused ? DateTime.UtcNow : null;
    }

    static async Task LeaveTheStack()
    {
        await Wait.Frame();
        Panels.RemovePanelsTo(ScreenName.LoginPhonePanel);
    }

    void Refuse(string? reason, float seconds)
    {
        Dialogs.Toast(reason, seconds);
        codeInput.Text = "";
        ShowMessage().Forget();
    }

    async Task ShowMessage()
    {
        // With a code that is spent there is nothing to wait for.
        if (_way != null && !await message.Show(_way.phoneNumber)) tempTime = 0;
    }
}
