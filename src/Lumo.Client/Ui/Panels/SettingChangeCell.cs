namespace Lumo.App.Panel;

public delegate void OnSettingChangeCellCallback(int index);

/// <summary>One choice of a <see cref="SettingChangePanel"/>.</summary>
public class SettingChangeCell : Component
{
    public Label text;
    public Image selectedIcon;
    public Button button;
    public OnSettingChangeCellCallback? callback;
    public int index;

    public void Init(string displayText, bool selected, int index, OnSettingChangeCellCallback? callback)
    {
        (this.index, this.callback) = (index, callback);
        text.Text = displayText;
        SetSelected(selected);
        button.Clicked.Clear();
        button.Clicked.Add(() => this.callback?.Invoke(this.index));
    }

    public void SetSelected(bool selected) => selectedIcon.Object.Active = selected;
}
