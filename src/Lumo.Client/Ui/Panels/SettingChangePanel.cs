namespace Lumo.App.Panel;

/// <summary>Lists the choices of one setting, reports the one that is tapped and closes.</summary>
public class SettingChangePanel : BasePanel
{
    public delegate void OnSettingChangeCallback(int index);

    public Button exitButton;
    public Label title;
    public ScrollArea scrollRect;

    readonly List<SettingChangeCell> _cells = [];
    OnSettingChangeCallback? _callback;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(UIPanelManager.Instance.PopPanel);
        if (data is not SettingChangePanelData setting)
        {
            EngineLog.Warn("SettingChangePanel data is incorrect");
            return;
        }

        title.Text = setting.title;
        _callback = setting.callback;
        var first = scrollRect.InChildren<SettingChangeCell>(inactive: true);
        if (setting.settingDisplayNames is not { Count: > 0 } names)
            EngineLog.Warn("SettingChangePanel data invalid: list count < 1");
        else if (first == null) EngineLog.Warn("SettingChangePanel cannot find default cell");
        else ShowChoices(first, names, setting.currentSelection);
    }

    public override void OnBeforeEnter()
    {
    }

    public override void OnEnter()
    {
    }

    public override void OnBeforeExit()
    {
    }

    public override void OnExit()
    {
    }

    public override void OnUnload()
    {
    }

    void ShowChoices(SettingChangeCell first, List<string> names, int selected)
    {
        for (var i = 0; i < names.Count; i++)
        {
            var cell = i == 0 ? first : Copy(first, scrollRect.Content);
            cell.Init(names[i], i == selected, i, Choose);
            cell.Object.Active = true;
            _cells.Add(cell);
        }
    }

    void Choose(int index)
    {
        foreach (var cell in _cells) cell.SetSelected(cell.index == index);
        Loop.Guard(() => _callback?.Invoke(index), this);
        UIPanelManager.Instance.PopPanel();
    }

    public class SettingChangePanelData
    {
        public string title = "";
        public List<string>? settingDisplayNames;
        public int currentSelection = -1;
        public OnSettingChangeCallback? callback;
    }
}
