using Lumo.App.Net;

namespace Lumo.App.Panel;

/// <summary>The entrance of signing in. On the mainland the terms have to be ticked first.</summary>
public class LoginStartPanel : BasePanel
{
    public Button m_PhoneButton, UserAgreement, PrivacyPolicy, OverseasUserAgreement, OverseasPrivacyPolicy;
    public RectNode Agreement, OverseasAgreement;
    public Toggle toggle;

    /// <summary>The words beside the box, which tick it too.</summary>
    public Button acceptButton;

    public Label phoneCaption, overseasCaption;

    Tween? _tweener;

    static bool Overseas => App.Region == ServerType.OverSea;

    public override void OnLoad(object? data)
    {
        (Agreement.Object.Active, OverseasAgreement.Object.Active) = (!Overseas, Overseas);
        (phoneCaption.Object.Active, overseasCaption.Object.Active) = (!Overseas, Overseas);
        Permissions.Ask("android.permission.READ_EXTERNAL_STORAGE").Forget();
        Permissions.Ask("android.permission.WRITE_EXTERNAL_STORAGE").Forget();
        m_PhoneButton.Clicked.Add(Continue);
        acceptButton.Clicked.Add(() => toggle.IsOn = !toggle.IsOn);
        Link(HttpManager.Instance.GetUserAgreementUrl(), UserAgreement, OverseasUserAgreement);
        Link(HttpManager.Instance.GetPrivacyUrl(), PrivacyPolicy, OverseasPrivacyPolicy);
    }

    protected override void OnFrame() => CheckExitApp();

    void Link(string url, params Button[] buttons)
    {
        foreach (var button in buttons) button.Clicked.Add(() => LumoURI.OpenURL(url, this));
    }

    void Continue()
    {
        if (Overseas || toggle.IsOn)
        {
            UIPanelManager.Instance.PushPanel(ScreenName.LoginPhonePanel);
            return;
        }

        UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.LoginStartPanel_OnLoad_AddListener_Toast), 2);
        if (_tweener is not { Active: true })
            _tweener = Agreement.Punch(new Vector2(20, 0), 0.5f, swings: 10, spring: 1);
    }
}
