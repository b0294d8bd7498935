using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Mission;

/// <summary>What a tab of the missions shows below its picture.</summary>
public abstract class MissionContent : Component
{
    const float Way = 400, Rise = 0.1f, FadeDistance = 1000;

    public RawImageControl headerImage;

    readonly WebTextureLoader _textureLoader = new(16);
    ListScroller? _list;

    public MissionTab tab { get; set; }

    /// <summary>The number of rewards has changed.</summary>
    public void RefreshTab() => tab.SetFinishCount();

    /// <summary>The progress has come, and with it the picture.</summary>
    public void ShowNews(MissionTabType type)
    {
        RefreshTab();
        SetHeaderImage(type).Forget();
    }

    protected override void OnCreated()
    {
        _list = InChildren<ListScroller>(inactive: true);
        headerImage.Texture = DefaultHeader;
    }

    protected virtual Texture? DefaultHeader => UIDefaultResources.Instance.defaultDailyMissionHeader;

    /// <summary>The picture follows the list slowly and pales, but stays: nothing comes to lie over it.</summary>
    protected override void OnLate()
    {
        if (!_list || !_list.Moving) return;
        var position = Math.Clamp(_list.Position, 0, Way);
        headerImage.Rect.AnchoredPosition = headerImage.Rect.AnchoredPosition with { Y = Rise * position };
        headerImage.Color = headerImage.Color with { A = 1 - position / FadeDistance };
    }

    protected override void OnDestroyed() => _textureLoader.CleanCache();

    /// <summary>It is kept for the next visit, when it is there before the list.</summary>
    protected async Task SetHeaderImage(MissionTabType type)
    {
        var address = MissionManager.Instance.GetMissionCover(type);
        var picture = await _textureLoader.GetTexture(address);
        if (!this || picture == null) return;
        if (headerImage.Texture.OrNull()?.Name == picture.Name)
        {
            _textureLoader.UnrefTexture(picture);
            return;
        }

        _textureLoader.UnrefTexture(headerImage.Texture);
        headerImage.Texture = picture;
        Prefs.Set($"{type}", address);
        UIDefaultResources.Instance.InitMissionHeader().Forget();
    }
}

public class MissionContentDaily : MissionContent;

public class MissionContentLogin : MissionContent
{
    const float RollSeconds = 0.3f;

    /// <summary>The end of the list is faded.</summary>
    const float ClearShare = 0.95f;

    protected override Texture? DefaultHeader => UIDefaultResources.Instance.defaultLoginMissionHeader;

    /// <summary>The last days of a month lie below the others, out of sight.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        var calendar = InChildren<UIScrollView>(inactive: true)!;
        calendar.onAfterRefresh = () => calendar.scroller.JumpTo(
            calendar.dataList.FindLastIndex(row => ((MissionData[])row.data!)[0].status != MissionStatus.unFinish),
            ClearShare, cellOffset: 1, seconds: RollSeconds, ease: Ease.OutCubic);
    }
}

/// <summary>How to invite friends, and what that has brought.</summary>
public class MissionContentInvite : MissionContent
{
    public Label totleCoin;
    public Button inviteButton;

    protected override void OnEnabled() => Refresh().Forget();

    /// <summary>Who has sent the code to a friend from another window comes back to see what that has brought.</summary>
    protected override void OnFocus(bool focused)
    {
        if (focused && Running) Refresh().Forget();
    }

    protected override void OnStarted() => inviteButton.Clicked.Add(() =>
    {
        var code = DataManager.Instance.userInfo?.uid ?? "";
        Clipboard.Text = code;
        UIDialogManager.Instance.Toast(Locale.GetText("MissionContentInvite/Template/copied", code));
    });

    async Task Refresh()
    {
        await MissionManager.Instance.GetMissionProgress(MissionTabType.mission_invite);
        if (!this) return;
        totleCoin.Text = $"{Earned()}";
        ShowNews(MissionTabType.mission_invite);
    }

    static int Earned() => (MissionManager.Instance.GetMissionList(MissionTabType.mission_invite) ?? [])
        .Where(mission => mission.status == MissionStatus.finish_receive)
        .Sum(mission => mission.awards.Where(award => award.icon == "coin").Sum(award => award.count));
}
