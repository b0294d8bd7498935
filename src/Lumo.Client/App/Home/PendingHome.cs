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

    /// <summary>For the rooms of `RoomManager`: the shared world, and shooting alone.</summary>
    public static void OpenRoom() => UIDialogManager.Instance.Toast(Locale.GetText("Common/notAvailable"), 2);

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
}
