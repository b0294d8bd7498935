using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A list of reasons. Each button's words go on to the next page.</summary>
public abstract class ReasonPanel : BasePanel
{
    public Button exitButton;
    public Node ButtonPanel;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        var buttons = new List<Button>();
        ButtonPanel.AllInChildren(buttons);
        foreach (var button in buttons)
        {
            var reason = button.InChildren<Label>()!.Text;
            button.Clicked.Add(() => Choose(reason));
        }
    }

    protected abstract void Choose(string reason);
}
