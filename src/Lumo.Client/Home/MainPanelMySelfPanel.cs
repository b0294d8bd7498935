using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>The tab with the own profile and posts.</summary>
public class MainPanelMySelfPanel : CoveringTab
{
    const string RefreshData = "refreshData";

    public Button settingButton, editButton;
    public RichLabel userTitleText;
    public UIScrollView ScrollView;
    public RawImageControl portrait;

    /// <summary>Set by whoever changes what the page shows; it reloads when it is next seen.</summary>
    public static bool Stale
    {
        get => PanelPropertySettingManager<bool>.GetVirtual(nameof(MainPanelMySelfPanel), RefreshData);
        set => PanelPropertySettingManager<bool>.SetVirtual(nameof(MainPanelMySelfPanel), RefreshData, value);
    }

    public override void OnLoad(object? parent)
    {
        Stale = true;
        var panels = UIPanelManager.Instance;
        settingButton.Clicked.Add(() => panels.PushPanel("UserSettingPanel", new ProduceAssetPanelData()));
        editButton.Clicked.Add(() => panels.PushPanel("UserEditPanel", DataManager.Instance.userInfo));
        Unbuilt.Publishing.ShowEmpty(ScrollView);
        Unbuilt.People.ShowTitle(userTitleText);
    }

    public override void OnPanelActivate()
    {
        base.OnPanelActivate();
        if (Stale) Refresh();
    }

    public override void Refresh()
    {
        Stale = false;
        userTitleText.Text = DataManager.Instance.userInfo?.name ?? "";
        Unbuilt.People.ShowPortrait(portrait, DataManager.Instance.userInfo?.avatar);
        ScrollView.LoadLatestData();
    }
}
