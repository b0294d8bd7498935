namespace Lumo.App.Panel;

/// <summary>
/// Values left for a panel by its name, such as "your data is stale", to read when it is shown. One table for each
/// type.
/// </summary>
public static class PanelPropertySettingManager<T>
{
    static readonly Dictionary<string, PanelSettingData> panelSettingDic = [];

    static PanelPropertySettingManager() => Loop.OnReset(panelSettingDic.Clear);

    public static void SetVirtual(string PanelName, string settingName, T settingProperty)
    {
        if (!panelSettingDic.TryGetValue(PanelName, out var panel))
            panelSettingDic[PanelName] = panel = new PanelSettingData();
        panel.settingDic[settingName] = settingProperty;
    }

    public static T? GetVirtual(string PanelName, string settingName)
    {
        if (!panelSettingDic.TryGetValue(PanelName, out var panel))
            EngineLog.Warn("panelSettingDic数据为空!!!!!!!!!!!!!!!!!!!!!!!!!");
        else if (!panel.settingDic.TryGetValue(settingName, out var value))
            EngineLog.Warn("settingPorperty数据为空!!!!!!!!!!!!!!!!!!!!!!!!!");
        else return value;
        return default;
    }

    public static void PrintCurrentDicData()
    {
        foreach (var (panelName, panel) in panelSettingDic)
        {
            foreach (var (name, value) in panel.settingDic)
                EngineLog.Info($"panelName{panelName},settingName{name},propertyName{value}++++++++++++++++++++++++");
        }
    }

    sealed class PanelSettingData
    {
        public readonly Dictionary<string, T> settingDic = [];
    }
}

public class RealPanelPropertyManager;
