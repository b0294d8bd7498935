using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>The tab with the own profile and posts.</summary>
public class MainPanelMySelfPanel : CoveringTab
{
    public Button settingButton, editButton;
    public RichLabel userTitleText;
    public UIScrollView ScrollView;
    public RawImageControl portrait;

    public override void OnLoad(object? parent)
    {
        OwnPage.Stale = true;
        var panels = UIPanelManager.Instance;
        settingButton.Clicked.Add(() => panels.PushPanel("UserSettingPanel", new ProduceAssetPanelData()));
        editButton.Clicked.Add(() => panels.PushPanel("UserEditPanel", DataManager.Instance.userInfo));
        Unbuilt.Publishing.ShowEmpty(ScrollView);
        Unbuilt.People.ShowTitle(userTitleText);
    }

    public override void OnPanelActivate()
    {
        base.OnPanelActivate();
        if (OwnPage.Stale) Refresh();
    }

    public override void Refresh()
    {
        OwnPage.Stale = false;
        userTitleText.Text = DataManager.Instance.userInfo?.name ?? "";
        Unbuilt.People.ShowPortrait(portrait, DataManager.Instance.userInfo?.avatar);
        ScrollView.LoadLatestData();
    }
}
