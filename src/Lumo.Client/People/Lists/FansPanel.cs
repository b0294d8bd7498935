namespace Lumo.App.Panel;

public class FansPanel : UserListPanel
{
    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.FansPanel_GetPanelDisplayName);

    protected override string TitleKey(bool mine) =>
        mine ? LocaleKey.FansPanel_OnLoad_Titletext_text : LocaleKey.FansPanel_OnLoad_Titletext_text1;
}
