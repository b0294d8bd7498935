namespace Lumo.App.Panel;

/// <summary>The home tab: the stage shows through it, with the ways to everything else around.</summary>
public class MainPanelSelfPanel : MainPanelBase
{
    const float SlideSeconds = 0.3f;

    public Button missionButton, noticeButton, searchAddFriendButton, worldButton, makePhotoButton, playerRoleButton;
    public Image missionCountBG, noticeCountBG;
    public RawImageControl profilePicture;

    MainPanel mainPanel;

    public override void OnLoad(object? parent)
    {
        mainPanel = (MainPanel)parent!;
        missionCountBG.Object.Active = noticeCountBG.Object.Active = profilePicture.Object.Active = false;
        Opens(missionButton, "MissionMainPanel");
        Opens(noticeButton, "NoticeMainPanel");
        Opens(searchAddFriendButton, "AddFriendSearchPanel");
        Opens(playerRoleButton, "PlayerRolePanel");
        PendingHome.Refuse(worldButton);
        PendingHome.Refuse(makePhotoButton);
    }

    public override void OnPanelActivate()
    {
        BackgroundChangeControl.Instance.ChangeDefaultLightMain();
        StageView.Show();
        mainPanel.managedAnimation = false;
    }

    public override void OnPanelDeactivate()
    {
    }

    public override void StartEnterAnimation() => Tween.Call(SlideSeconds, () =>
    {
        UIPanelManager.Instance.PanelFinishedAnimation(mainPanel);
        hasAlreadyLoadOver = true;
    });

    public override void StartExitAnimation() =>
        Tween.Call(SlideSeconds, () => UIPanelManager.Instance.PanelFinishedAnimation(mainPanel));

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.MainPanelSelfPanel_GetPanelDisplayName);

    static void Opens(Button button, string panel) =>
        button.Clicked.Add(() => UIPanelManager.Instance.PushPanel(panel));
}
