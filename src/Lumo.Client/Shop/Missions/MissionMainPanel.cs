/*
 * Shows one mission list at a time under four tabs. A tab that is turned on calls back into
 * ChangeMissionContext, which hides the list before it and copies the new one from its prefab on
 * the first visit; later visits reuse it from _missionPanels. When the day changes, BeginDay
 * refreshes money and counts, drops the lists and opens the current tab again.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App.Mission;

/// <summary>Missions and the calendar, a tab for each kind. It opens on those of the day.</summary>
public class MissionMainPanel : BasePanel
{
    public Button exitButton;
    public ToggleGroup group;
    public MissionTab signTab, dailyTab, activityTab, inviteTab;
    public Node contentBG;

    /// <summary>In the order of the tabs' numbers.</summary>
    public List<MissionContent> scrollPrefabs = [];

    readonly Dictionary<MissionTabType, MissionContent> _missionPanels = [];
    readonly DayWatch _days = new();

    public MissionTabType CurrentTab { get; private set; }

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        foreach (var tab in new[] { signTab, dailyTab, activityTab, inviteTab })
        {
            tab.SetFinishCount();
            tab.SetSelectCallback(ChangeMissionContext);
        }

        // Comes after the callbacks are set, since a tab that is turned on without one opens no
        // list.
        dailyTab.tabToogle.IsOn = true;
        group.MayAllBeOff = false;
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.MISSION_PANEL_OPEN, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
    }

    protected override void OnFrame()
    {
        if (_days.HasNewDay()) BeginDay().Forget();
    }

    /// <summary>Yesterday's lists go: new missions and the next present are there.</summary>
    async Task BeginDay()
    {
        await DataManager.Instance.RefreshConsumablesCoinDiamond();
        await CardPay.Tell();
        await MissionManager.Instance.GetFinishTotalCount();
        // The panel may have been destroyed during the requests above. The old lists stay up until
        // these are through.
        if (!this) return;
        foreach (var content in _missionPanels.Values) DestroyNow(content.Object);
        _missionPanels.Clear();
        MissionTab[] tabs = [signTab, dailyTab, activityTab, inviteTab];
        // Reads the counts that GetFinishTotalCount has just stored; if that failed, the dots keep
        // to the earlier ones.
        foreach (var tab in tabs) tab.SetFinishCount();
        var current = tabs.First(tab => tab.type == CurrentTab);
        // Without this, ChangeMissionContext would take the tab for the one already open and
        // return, leaving the page empty.
        CurrentTab = default;
        ChangeMissionContext(current);
    }

    void ChangeMissionContext(MissionTab tab)
    {
        if (tab.type == CurrentTab) return;
        if (_missionPanels.TryGetValue(CurrentTab, out var before)) before.Object.Active = false;
        CurrentTab = tab.type;
        if (!_missionPanels.TryGetValue(tab.type, out var content))
        {
            // Tab numbers begin at 1 and the prefabs at 0, so tab 1 takes scrollPrefabs[0].
            content = _missionPanels[tab.type] = Copy(scrollPrefabs[(int)tab.type - 1], contentBG);
            content.tab = tab;
        }

        content.Object.Active = true;
    }
}

public delegate void MissionTabSelectCallBack(MissionTab tab);

/// <summary>A tab, with a dot while rewards wait in it.</summary>
public class MissionTab : Component
{
    public Toggle tabToogle;
    public Image finishFlag;
    public MissionTabType type;

    MissionTabSelectCallBack? _callBack;

    public void SetSelectCallback(MissionTabSelectCallBack callback) => _callBack = callback;

    public void SetFinishCount() => finishFlag.Object.Active = MissionManager.Instance.GetFinishTabCount(type) > 0;

    protected override void OnCreated() => tabToogle.TurnedOn.Add(() => _callBack?.Invoke(this));
}
