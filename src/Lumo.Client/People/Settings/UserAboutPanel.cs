using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The version and the links around the app. Ten quick taps on the logo let an operator in.</summary>
public class UserAboutPanel : BasePanel
{
    const float TapSeconds = 0.5f;
    const int TapsForOperators = 10;

    public Button exitButton, logoButton;
    public Label versionText;
    public UserAboutController scroller;

    double _lastTap;
    int _taps;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        logoButton.Clicked.Add(CountTaps);
        logoButton.CountsTwice = true;
        versionText.Text = Locale.GetText("UserAboutPanel/Template/version", BuildInfo.Instance.Version);
    }

    async Task CountTaps()
    {
        if (Clock.Now - _lastTap > TapSeconds) _taps = 0;
        _lastTap = Clock.Now;
        if (++_taps < TapsForOperators) return;

        _taps = 0;
        if (await HttpManager.Instance.CheckIsAdmin() is { Ok: true, data: true })
            Panels.PushPanel(ScreenName.UserChangePanel);
        else EngineLog.Info("不是管理员", this);
    }
}
