using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>One part of the mall: a tab for everything in it and one for each kind, and a filter.</summary>
public class ShopPanel : BasePanel
{
    public Button exitButton;
    public Label panelTitle;
    public LevelThreeTab levelThreeTabPrefab;
    public DynamicBar dynamicBar;
    public ScrollArea scrollerViewPort;
    public ToggleGroup toggleGroup;

    /// <summary>Holds the lists of the tabs.</summary>
    public Node body;

    public RetryPanel retryPanel;
    public SceneObject interactionDisabler;

    CategoryAllData _tempData = new();
    string _chosen = "";
    bool _first = true, _shouldExit;

    /// <summary>The list of the chosen tab.</summary>
    public ShopScrollController? currentScrollView { get; private set; }

    public int currentGenderIndex { get; private set; } = -1;

    public override void OnLoad(object? data)
    {
        _tempData = data as CategoryAllData ?? _tempData;
        panelTitle.Text = _tempData.displayLevelTwoName;
        exitButton.Clicked.Add(Close);
    }

    public override void OnBeforeEnter()
    {
        if (!_first) return;
        _first = false;
        var chosen = AddTab("");
        foreach (var name in _tempData.levelThreeList)
        {
            var tab = AddTab(name);
            if (name == _tempData.activeTab) chosen = tab;
        }

        Ui.Rebuild(scrollerViewPort.Content);
        chosen.toggle.IsOn = true;
    }

    /// <summary>In a room this page is a step, which the room leaves.</summary>
    public override bool CanPopPanel()
    {
        if (_shouldExit) return true;
        _shouldExit = true;
        RoomStep.Back(this);
        return false;
    }

    public override string GetPanelDisplayName()
    {
        var name = Locale.GetText(LocaleKey.ShopPanel_GetPanelDisplayName_result, _tempData.levelTwoName);
        return $"{name}{(_chosen == "" ? "" : $", {_chosen}")}）";
    }

    public void ChooseGender(int gender)
    {
        if (currentGenderIndex == gender) return;
        currentGenderIndex = gender;
        currentScrollView.OrNull()?.Filter(gender);
    }

    internal void ShowList(ShopScrollController list, string category)
    {
        (currentScrollView, _chosen) = (list, category);
        dynamicBar.view = list.Get<UIScrollView>();
    }

    LevelThreeTab AddTab(string category)
    {
        var tab = Copy(levelThreeTabPrefab, scrollerViewPort.Content);
        tab.toggle.Group = toggleGroup;
        tab.Init(this, _tempData.displayLevelTwoName, category);
        return tab;
    }
}
