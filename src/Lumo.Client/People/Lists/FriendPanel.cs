namespace Lumo.App.Panel;

public class FriendPanel : UserListPanel
{
    public Button findButton;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Opens(findButton, ScreenName.AddFriendSearchPanel);
    }

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.FriendPanel_GetPanelDisplayName);

    protected override string? TitleKey(bool mine) => mine ? LocaleKey.FriendPanel_OnLoad_Titletext_text : null;
}
