using Lumo.App.Panel;

namespace Lumo;

/// <summary>One of the user's friends. Who is none any more leaves the list.</summary>
public class FriendCell : SearchUserCell
{
    const int Blocked = 1;

    UIScrollView scroller;
    UIScrollViewData scrollViewData;

    protected override string FriendQuestion => LocaleKey.FriendCell_ClickFriend_ShowDialog2Buttons;

    public void SetData(UIScrollView scroller, UIScrollViewData scrollViewData) =>
        (this.scroller, this.scrollViewData) = (scroller, scrollViewData);

    protected override async Task ClickFriend()
    {
        if (Person!.userBlockStatus == Blocked)
        {
            UIDialogManager.Instance.Toast(Locale.GetText(
                LocaleKey.UserCenterPanel_OnLoad_AddListener_ShowPopupActionSheet_ShowDialog2Buttons_Toast));
            return;
        }

        // The cell may show somebody else by the time the server answers.
        var (list, entry) = (scroller, scrollViewData);
        if (!await Friendships.Change(Person, FriendQuestion) || !list) return;
        list.RemoveScrollViewData(entry);
        list.RefreshInPlaceLoadIfEmpty();
    }
}
