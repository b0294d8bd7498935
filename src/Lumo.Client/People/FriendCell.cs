using Lumo.App.Panel;

namespace Lumo;

/// <summary>One of the user's friends.</summary>
public class FriendCell : SearchUserCell
{
    const int Blocked = 1;

    protected override string FriendQuestion => LocaleKey.FriendCell_ClickFriend_ShowDialog2Buttons;

    protected override async Task ClickFriend()
    {
        if (Person!.userBlockStatus == Blocked)
        {
            UIDialogManager.Instance.Toast(Locale.GetText(
                LocaleKey.UserCenterPanel_OnLoad_AddListener_ShowPopupActionSheet_ShowDialog2Buttons_Toast));
            return;
        }

        await Friendships.Change(Person, FriendQuestion);
    }
}
