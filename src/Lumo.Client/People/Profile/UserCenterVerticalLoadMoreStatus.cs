using Lumo.App.UI;

namespace Lumo.App;

/// <summary>The footer of a person's page: where there are no posts, there is no end of them either.</summary>
public class UserCenterVerticalLoadMoreStatus : BasicVerticalLoadMoreStatus
{
    public override void OnReachedBottom()
    {
        Show(LocaleKey.UserCenterVerticalLoadMoreStatus_OnReachedBottom_statusText_text);
        if (scrollView!.dataList is [] or [_] or [_, { data: not PostFeedData }]) statusText.Text = "";
    }
}
