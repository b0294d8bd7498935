namespace Lumo.App.Panel;

public class FollowPanel : UserListPanel
{
    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.FollowPanel_GetPanelDisplayName);

    protected override string TitleKey(bool mine) =>
        mine ? LocaleKey.FollowPanel_OnLoad_Titletext_text : LocaleKey.FollowPanel_OnLoad_Titletext_text1;
}
