using Lumo.App.Notice;

namespace Lumo.App;

/// <summary>The posts in which others name the user.</summary>
public class NoticeRemindPanel : NoticePanel
{
    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.NoticeRemindPanel_GetPanelDisplayName);

    protected override void MarkSeen(NoticeManager notices) => notices.WatchAtNotice();
}
