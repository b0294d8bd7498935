using Lumo.App.Panel;

namespace Lumo.App.Data;

/// <summary>The page with the own profile and posts.</summary>
public static class OwnPage
{
    /// <summary>Set by whoever changes what the page shows; it reloads when it is next seen.</summary>
    public static bool Stale
    {
        get => PanelPropertySettingManager<bool>.GetVirtual("MainPanelMySelfPanel", "refreshData");
        set => PanelPropertySettingManager<bool>.SetVirtual("MainPanelMySelfPanel", "refreshData", value);
    }
}
