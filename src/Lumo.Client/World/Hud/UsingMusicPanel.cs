namespace Lumo.App;

/// <summary>Names the piece of music in use, and lets it be removed.</summary>
public class UsingMusicPanel : Component
{
    /// <summary>Of the name, in characters.</summary>
    public int max_Lenth = 15;

    public Button cancelButton;
    public Label usingMusicName;

    public event Action? Cancelled;

    /// <param name="name">Without one there is no bar.</param>
    public void Show(string name)
    {
        Object.Active = name != "";
        usingMusicName.Text = name.Shortened(max_Lenth, "…");
    }

    protected override void OnCreated() => cancelButton.Clicked.Add(() => Cancelled?.Invoke());
}
