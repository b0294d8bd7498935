using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App.Notice;

/// <summary>A list of notices, which loads by itself. Who leaves it has seen them, unless it could not be loaded.</summary>
/// <param name="openingEvent">For analytics.</param>
public abstract class NoticePanel(string? openingEvent = null) : BasePanel
{
    public Button exitButton;

    bool _isRead;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        this.InChildren<UIScrollView>()!.Refreshed += state => _isRead |= state == UIScrollViewLoadDataResultState.Success;
        if (openingEvent == null) return;
        LumoAnalyticService.Instance.LogEvent(openingEvent, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
    }

    public override bool CanPopPanel()
    {
        if (_isRead) MarkSeen(NoticeManager.Instance);
        return true;
    }

    protected abstract void MarkSeen(NoticeManager notices);
}
