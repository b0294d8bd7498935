/*
 * Loads the own profile when the tab is activated with OwnPage.Stale set, or is pressed again.
 * OnLoad sets that mark, so the first activation loads it.
 */
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>The tab with the own profile and posts.</summary>
public class MainPanelMySelfPanel : CoveringTab
{
    public ProfileView page;

    public override void OnLoad(object? parent)
    {
        OwnPage.Stale = true;
        page.Init(DataManager.Instance.userInfo?.id ?? -1);
    }

    public override void OnPanelActivate()
    {
        base.OnPanelActivate();
        if (OwnPage.Stale) Refresh();
    }

    public override void Refresh()
    {
        // Cleared first, so that a mark set during the reload still counts at the next activation.
        OwnPage.Stale = false;
        page.Refresh();
    }
}
