namespace Lumo.App.Panel;

/// <summary>One list of presets, such as whole sets of clothes.</summary>
public class PresetChangePanel : PresetPanel
{
    PresetChangeData? _choice;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _choice = data as PresetChangeData;
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        if (_choice != null) scrollPanel.InitData(_choice.ListName);
    }

    public class PresetChangeData
    {
        public string ListName = "";
    }
}
