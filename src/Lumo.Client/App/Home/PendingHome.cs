using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Calls from the home screen into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingHome
{
    /// <summary>For `IAPManager.Init`.</summary>
    public static void InitPayment()
    {
    }

    /// <summary>For `IAPManager.GetOrderUnread`.</summary>
    public static void GetOrderUnread()
    {
    }

    /// <summary>For `ReportOnlineStatus(OnLine)` on the `OnlineStatus` of the own avatar, when there is one.</summary>
    public static void ReportOnline()
    {
    }

    /// <summary>
    /// For the shortcuts of `DynamicBar`: the buttons here say that they lead nowhere.
    /// </summary>
    public static void Refuse(Component entries)
    {
        foreach (var button in FieldBinder.All<Button>(entries))
        {
            button.Clicked.Add(() => UIDialogManager.Instance.Toast(Locale.GetText("Common/notAvailable"), 2));
        }
    }

    /// <summary>For the own avatar not being in world mode, and `RoomManager` in no room or a matching one.</summary>
    public static bool AvatarIsFree => true;

    /// <summary>For `NoticeManager.GetSumCount`.</summary>
    public static int UnreadNotices => 0;

    /// <summary>For `MissionManager.GetSumCount`.</summary>
    public static int FinishedMissions => 0;

    /// <summary>For `NoticeManager.RefreshNoticeCount`.</summary>
    public static Task RefreshNotices() => Task.CompletedTask;

    /// <summary>For `MissionManager.GetFinishTotalCount`.</summary>
    public static Task<int> FetchFinishedMissions() => Task.FromResult(-1);

    /// <summary>For `RoomManager.CreateAndEnterRoom`: a world room "EnterWorld" for 4, with `backToThis`.</summary>
    public static Task EnterWorldRoom() => RefuseRoom();

    /// <summary>For `RoomManager.CreateAndEnterRoom`: a local room with default data.</summary>
    public static Task EnterLocalRoom() => RefuseRoom();

    /// <summary>For clearing `LumoPhysics.UsePhysics`.</summary>
    public static void SwitchPhysicsOff()
    {
    }

    /// <summary>For clearing `PinchDataManager.isOpenNormalGenderToggle`.</summary>
    public static void CloseNormalGenderToggle()
    {
    }

    /// <summary>For `ConsumbleGroup`.</summary>
    public static void ShowBalances(MainPanel home)
    {
        var data = DataManager.Instance;
        var labels = FieldBinder.All<RichLabel>(home);
        foreach (var label in labels.Where(label => label.Name is "coinText" or "diamondText"))
        {
            label.Text = $"{(int)(label.Name == "coinText" ? data.userCoin : data.userDiamond)}";
            Refuse(label.Node.Parent!);
        }
    }

    /// <summary>For the profile's header row, which shows the name until it has scrolled away.</summary>
    public static void ShowTitle(RichLabel title)
    {
        title.Color = title.Color with { A = 1 };
        title.Get<UiGroup>().OrNull()?.Alpha = 1;
    }

    /// <summary>For `PostScrollViewController.RePlayVideo` on the controller of this list.</summary>
    public static void RePlayVideo(UIScrollView list)
    {
    }

    /// <summary>For the controller of this list, which shows the empty state when its source has nothing.</summary>
    public static void ShowEmpty(UIScrollView list)
    {
        foreach (var node in FieldBinder.All<Node>(list))
        {
            if (node.Name is "emptyInfo" or "emptyPanel") node.Object.Active = true;
        }
    }

    static Task RefuseRoom()
    {
        UIDialogManager.Instance.Toast(Locale.GetText("Common/notAvailable"), 2);
        return Task.CompletedTask;
    }
}
