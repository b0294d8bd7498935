using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Mission;

/// <summary>A row of a list of missions.</summary>
public abstract class MissionCell : ListCell
{
    const float ToastSeconds = 3;

    public abstract void SetData(UIScrollViewData entry, UIScrollView list, WebTextureLoader pictures);

    /// <summary>A reward that the server refuses is not there any more, or not yet: the list is asked for anew.</summary>
    internal static void Explain(ResultWithCodeAndData<string> reply, UIScrollView list)
    {
        UIDialogManager.Instance.Toast(reply.error, ToastSeconds);
        if (reply.IsRefused && list) list.ReloadWhenFree();
    }

    /// <summary>What a mission brings: the sign of a currency, or a picture.</summary>
    internal static void ShowReward(RawImageControl picture, string? icon, WebTextureLoader pictures)
    {
        var known = icon switch
        {
            "coin" => UIDefaultResources.Instance.coin,
            "diamond" => UIDefaultResources.Instance.diamond,
            _ => null,
        };
        if (known != null) picture.Texture = known;
        else picture.Load(pictures, icon);
    }
}

/// <summary>A mission of a day: how far one is, and its reward.</summary>
public class MissionSimpleCell : MissionCell
{
    public RawImageControl rewardThumbnail;
    public Label rewardCount, missionDescribe, missionProgress;
    public Button getRewardButton;
    public Image received;
    public Slider progressSlider;

    UIScrollView _list;
    UIScrollViewData _entry;

    MissionData Mission => (MissionData)_entry.data!;

    public override void SetData(UIScrollViewData entry, UIScrollView list, WebTextureLoader pictures)
    {
        (_entry, _list) = (entry, list);
        missionDescribe.Text = Mission.describe;
        var reward = Mission.awards.FirstOrDefault();
        rewardCount.Text = reward == null ? "" : $"+ {reward.count}";
        ShowReward(rewardThumbnail, reward?.icon, pictures);
        SetMissionState();
    }

    protected override void OnCreated() => getRewardButton.Clicked.Add(ReceiveRewards);

    void SetMissionState()
    {
        var (status, done, all) = (Mission.status, Mission.currentCount, Mission.totalCount);
        getRewardButton.Object.Active = status == MissionStatus.finish_unReceive;
        received.Object.Active = status == MissionStatus.finish_receive;
        progressSlider.Object.Active = missionProgress.Object.Active = status == MissionStatus.unFinish;
        progressSlider.SetSilently(all > 0 ? (float)done / all : 0);
        missionProgress.Text = $"{done}/{all}";
    }

    async Task ReceiveRewards()
    {
        var (entry, mission, list) = (_entry, Mission, _list);
        var reply = await MissionManager.Instance.ReceiveAwards(mission.type, mission.id);
        if (!reply.Ok)
        {
            Explain(reply, list);
            return;
        }

        NativeServices.LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.MISSION_DAILY_RECEIVE, $"onclick_task({mission.id})", () => "");
        if (!list) return;
        list.RemoveScrollViewData(entry);
        list.AddOrInsertScrollViewData(entry);
        list.RefreshInPlace();
        list.InParents<MissionContent>(inactive: true)!.RefreshTab();
    }
}

/// <summary>Six days of the calendar.</summary>
public class MissionLoginGridCell : MissionCell
{
    public MissionLoginCell[] cells = [];

    public override void SetData(UIScrollViewData entry, UIScrollView list, WebTextureLoader pictures)
    {
        var days = (MissionData[])entry.data!;
        for (var i = 0; i < cells.Length; i++) cells[i].SetData(days.ElementAtOrDefault(i), list, pictures);
    }
}

/// <summary>One day of the calendar. A tap takes its present.</summary>
public class MissionLoginCell : Component
{
    const float TakenAlpha = 0.4f;

    public Button thisCell;
    public Label dayText, rewardCount;
    public RawImageControl rewardIcon;
    public Image isReceive;

    /// <summary>Mark the day whose present waits, and the one whose present was taken today.</summary>
    public SceneObject openMark, todayMark;

    UIScrollView _list;
    MissionData? _data;

    /// <param name="day">None hides the cell: the month is over.</param>
    public void SetData(MissionData? day, UIScrollView list, WebTextureLoader pictures)
    {
        Object.Active = day != null;
        (_data, _list) = (day, list);
        if (day == null) return;

        var isTaken = day.status is MissionStatus.finish_receive or MissionStatus.finish_today;
        var reward = day.awards.FirstOrDefault();
        dayText.Text = day.status == MissionStatus.finish_unReceive
            ? Locale.GetText("Common/get")
            : Locale.GetText("MissionLoginCell/Template/day", day.id);
        rewardCount.Text = day.awardsThumbnail != "" ? $"{day.awards.Length}" : $"{reward?.count}";
        rewardIcon.SetFinalAlpha(isTaken ? TakenAlpha : 1);
        MissionCell.ShowReward(rewardIcon, day.awardsThumbnail != "" ? day.awardsThumbnail : reward?.icon, pictures);
        thisCell.Interactable = openMark.Active = day.status == MissionStatus.finish_unReceive;
        todayMark.Active = day.status == MissionStatus.finish_today;
        isReceive.Object.Active = isTaken;
        rewardCount.Object.Active = !isTaken;
    }

    protected override void OnCreated() => thisCell.Clicked.Add(ReceiveReward);

    async Task ReceiveReward()
    {
        if (_data is not { } day) return;
        var list = _list;
        var reply = await MissionManager.Instance.ReceiveLoginAwards(day.id);
        if (!reply.Ok) MissionCell.Explain(reply, list);
        if (!reply.Ok || !list) return;
        list.RefreshInPlace();
        list.InParents<MissionContent>(inactive: true)!.RefreshTab();
    }
}
