using Lumo.App.Data;
using Lumo.App.Net;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The two ways in: a phone number on the mainland, the account of another provider overseas.</summary>
public class LoginPhonePanel : SlidingPanel
{
    const int NumberLength = 11;

    /// <summary>Title, introduction and field, which stand between the spacers.</summary>
    const float FormHeight = 107 + 9 + 62 + 156;

    public Button exitButton, loginButton, ChangeLoginWayButton, Apple, Google, Facebook;
    public TextInput phoneInput;
    public RectNode Body, LoginGroup, OverseasLoginGroup;
    public LayoutItem SpaceBox1, SpaceBox3, SpaceBox4;

    bool _isLogin;

    protected override TextInput Field => phoneInput;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Panels.PopPanel);
        loginButton.Clicked.Add(() => Login().Forget());
        phoneInput.Submitted.Add(_ => Login().Forget());
        phoneInput.Changed.Add(CheckPhoneNumber);
        phoneInput.Selected.Add(text => phoneInput.Caret = text.Length);
        CheckPhoneNumber(phoneInput.Text);

        PlaceButtonAtHalfHeight();
        GetOverseaLoginWays();
        ShowGroup(phone: App.Region != ServerType.OverSea);
        ChangeLoginWayButton.Object.Active = App.Instance.mode != App.AppMode.Release;
        ChangeLoginWayButton.Clicked.Add(() => ShowGroup(phone: !LoginGroup.Object.Active));
    }

    public override void OnEnter() => LumoSignInService.Instance.SignOut();

    public void CheckPhoneNumber(string text) => loginButton.Interactable = text.Length == NumberLength;

    /// <summary>Goes on to the code screen, with the last code if that still serves, else with a new one.</summary>
    public async Task Login()
    {
        if (_isLogin) return;
        _isLogin = true;
        try
        {
            var number = phoneInput.Text;
            if (!IsPhoneNumber(number)) Say(LocaleKey.LoginPhonePanel_Login_Toast, 3);
            else if (await Dialogs.WhileLoading(GetCode(number)) is { } way)
                Panels.PushPanel(ScreenName.LoginCodePanel, way);
        }
        finally
        {
            _isLogin = false;
        }
    }

    /// <summary>Shows the buttons of the providers that are on offer.</summary>
    public void GetOverseaLoginWays()
    {
        if (LumoSignInService.Instance.GetSignInMethods() is not { Length: > 0 } methods) return;
        EngineLog.Info($"Sign-in methods: {methods.Length}");
        foreach (var (way, button) in new[] { ("apple", Apple), ("google", Google), ("facebook", Facebook) })
        {
            button.Object.Active = methods.Contains(way, StringComparer.OrdinalIgnoreCase);
            button.Clicked.Clear();
            button.Clicked.Add(() => OverSeaLogin(way).Forget());
        }
    }

    public Task OverSeaLogin(string loginWay) => Dialogs.WhileLoading(SignInWith(loginWay));

    static bool IsPhoneNumber(string text) =>
        text is ['1', >= '3' and <= '9', ..] and { Length: NumberLength } && text.All(char.IsAsciiDigit);

    static async Task<LoginWay?> GetCode(string number)
    {
        if (await HttpManager.Instance.CheckCodeValid(number) is { Ok: true, data: > 0 and var seconds })
            return new(number, seconds);

        var sent = await LoginWay.SendCode(number);
        if (sent is { Ok: true, data: true }) return new(number, LoginWay.NewCodeSeconds);
        Dialogs.Toast(sent.error, 3);
        return null;
    }

    static async Task SignInWith(string method)
    {
        var (provider, data) = (LumoSignInService.Instance, DataManager.Instance);
        if (await provider.SignInWithMethod(method) is not { result: LumoSignInResultValue.Success } account)
        {
            Say(LocaleKey.LoginPhonePanel_OverSeaLogin_Toast);
            return;
        }

        var result = await data.OverseaLogin(account.method.ToUpperInvariant(), account.token, account.uniqueId);
        if (result is { Ok: true, success: true })
        {
            LoginManager.Instance.LoginSuccess(account.name);
            return;
        }

        provider.SignOut();
        Dialogs.Toast(result.error, 2);
    }

    void PlaceButtonAtHalfHeight()
    {
        var (top, gap) = (0.2f * Screen.Height, 0.051f * Screen.Height);
        (SpaceBox1.MinHeight, SpaceBox3.MinHeight) = (top, gap);
        SpaceBox4.MinHeight = (int)(0.5f * Screen.Height - top - gap - FormHeight);
        Ui.Rebuild(Body);
    }

    void ShowGroup(bool phone) => (LoginGroup.Object.Active, OverseasLoginGroup.Object.Active) = (phone, !phone);
}
