namespace Lumo.App.Panel;

/// <summary>Tells an editor which region it is opened for.</summary>
public class PanelData
{
    /// <summary>The editor that has the region's sliders.</summary>
    public string? panelName;

    public string? uiJsonList;
}
