using Lumo.App.Panel;

namespace Lumo.Unbuilt;

/// <summary>Presence, notices and the profile page.</summary>
static class People
{
    /// <summary>For `ReportOnlineStatus(OnLine)` on the `OnlineStatus` of the own avatar, when there is one.</summary>
    public static void ReportOnline()
    {
    }

    /// <summary>For `NoticeManager.GetSumCount`.</summary>
    public static int UnreadNotices => 0;

    /// <summary>For `NoticeManager.RefreshNoticeCount`.</summary>
    public static Task RefreshNotices() => Task.CompletedTask;

    /// <summary>For the profile's header row, which shows the name until it has scrolled away.</summary>
    public static void ShowTitle(RichLabel title)
    {
        title.Color = title.Color with { A = 1 };
        title.Get<UiGroup>().OrNull()?.Alpha = 1;
    }

    /// <summary>For the portrait in the profile's header row; "portraitFrame" then leaves the template.</summary>
    public static void ShowPortrait(RawImageControl portrait, string? address)
    {
        portrait.Node.Parent!.Object.Active = true;
        portrait.Object.Active = !string.IsNullOrEmpty(address);
        portrait.Load(WebTextureImage.SharedImageTextureLoader, address);
    }
}
