using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The second step of closing the account: the rules, and two questions.</summary>
public class UserDeactivatePanel : BasePanel
{
    const float SlideSeconds = 0.3f;

    public Button exitButton, toggleButton, submitButton;
    public Toggle selectToggle;
    public RectNode bottomPanel;

    string _message = "", _contact = "";

    /// <param name="data">The reason and the contact.</param>
    public override void OnLoad(object? data)
    {
        if (data is string[] and [var message, var contact]) (_message, _contact) = (message, contact);
        exitButton.Clicked.Add(Close);
        toggleButton.Clicked.Add(ChangeAgreement);
        submitButton.Clicked.Add(OnClickLogout);
    }

    public override void OnExit() => Agree(false);

    async Task ChangeAgreement()
    {
        if (selectToggle.IsOn) Agree(false);
        else if (await Dialogs.Ask(LocaleKey.UserDeactivatePanel_OnLoad_AddListener_ShowDialog2Buttons)) Agree(true);
    }

    void Agree(bool agreed)
    {
        selectToggle.IsOn = agreed;
        Tween.KillAll(bottomPanel);
        bottomPanel.MoveYTo(agreed ? 0 : -bottomPanel.Area.Height, SlideSeconds);
    }

    async Task OnClickLogout()
    {
        if (!await Dialogs.Ask(LocaleKey.UserDeactivatePanel_OnClickLogout_ShowDialog2Buttons)) return;
        var reply = await HttpManager.Instance.UserDeactivated(_message, _contact);
        if (!reply.Ok)
        {
            Say(reply.IsRefused
                ? LocaleKey.UserDeactivatePanel_SendDeactivatedCode_result_data
                : LocaleKey.UserDeactivatePanel_SendDeactivatedCode_result_data1);
            return;
        }

        Dialogs.Toast(reply.data, 2);
        await SignOut.Run();
    }
}
