using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App.Notice;

/// <summary>A list of notices, which loads by itself. Who leaves it has seen them, if they have come.</summary>
/// <param name="openingEvent">For analytics.</param>
public abstract class NoticePanel(string? openingEvent = null) : BasePanel
{
    public Button exitButton;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        if (openingEvent == null) return;
        LumoAnalyticService.Instance.LogEvent(openingEvent, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
    }

    public override bool CanPopPanel()
    {
        if (InChildren<UIScrollView>(inactive: true)!.HasLoaded) MarkSeen().Forget();
        return true;
    }

    public override Task<bool> MayLeave() => Task.FromResult(CanPopPanel());

    protected abstract void MarkSeen(NoticeManager notices);

    /// <summary>A count that is still on its way tells of what the list has shown.</summary>
    async Task MarkSeen()
    {
        var notices = NoticeManager.Instance;
        var late = notices.Refreshing;
        MarkSeen(notices);
        await late;
        if (late == notices.Refreshing) MarkSeen(notices);
    }
}
