using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Finds people by their name or number, and tells the user their own.</summary>
public class AddFriendSearchPanel : SearchPage
{
    public SearchForAddFriendPanel searchOverPanel;
    public RawImageControl myPortrait;
    public Label myName, myUID;

    protected override SearchForAddFriendPanel Results => searchOverPanel;

    public override void OnBeforeEnter()
    {
        myPortrait.ShowOwn().Forget();
        if (DataManager.Instance.userInfo is not { } me) return;
        myName.Text = Locale.GetText(LocaleKey.AddFriendSearchPanel_InitTextContent_myName_text, me.name);
        myUID.Text = Locale.GetText(LocaleKey.AddFriendSearchPanel_InitTextContent_myUID_text, me.uid);
    }
}
