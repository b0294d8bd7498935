/*
 * Switches between three lists by turning their pages on and off with their toggles. Bind ties a
 * toggle to its page, and pressing the chosen toggle again, here or on the bar, ends in Refresh,
 * which loads the latest posts of the list that Showing picks.
 */
namespace Lumo.App.Panel;

/// <summary>The feed tab: three lists of posts. Each keeps its posts and its place while another one shows.</summary>
public partial class MainPanelFeedPanel : CoveringTab
{
    public Toggle RecommendedTab, FollowingTab, NewestTab;
    public SceneObject Recommend, Following, Newest;
    public UIScrollView recommendScroller, followingScroller, newestScroller;

    /// <summary>
    /// Goes by the active page and not by the toggles: Following is tried first, then Newest, and
    /// the recommended list serves when neither is active.
    /// </summary>
    UIScrollView Showing => Following.Active ? followingScroller : Newest.Active ? newestScroller : recommendScroller;

    public override void OnLoad(object? parent)
    {
        Bind(RecommendedTab, Recommend);
        Bind(FollowingTab, Following);
        Bind(NewestTab, Newest);
    }

    public override void Refresh() => Showing.LoadLatestData();

    public override string GetPanelDisplayName()
    {
        if (FollowingTab.IsOn) return Locale.GetText(LocaleKey.MainPanelFeedPanel_GetPanelDisplayName_displayName);
        if (NewestTab.IsOn) return Locale.GetText(LocaleKey.MainPanelFeedPanel_GetPanelDisplayName_displayName1);
        if (RecommendedTab.IsOn) return Locale.GetText(LocaleKey.MainPanelFeedPanel_GetPanelDisplayName_displayName2);
        return base.GetPanelDisplayName();
    }

    void Bind(Toggle tab, SceneObject page)
    {
        tab.PressedAgain.Add(Refresh);
        tab.Changed.Add(on => page.Active = on);
    }
}
