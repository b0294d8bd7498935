using Lumo.App.Panel;

namespace Lumo.App.Produce;

/// <param name="currentCount">The players that are chosen when it opens.</param>
/// <param name="callback">Gets the confirmed choice.</param>
public record ModeChooseData(int currentCount, Action<int>? callback);

/// <summary>Asks whether two or four people shall shoot together.</summary>
public class MatchModeChoosePopupPanel : SheetPopupPanel
{
    public RectNode bottomPanel;
    public Toggle twoPlayersToggle, fourPlayersToggle;
    public Button assignButton;

    protected override RectNode Sheet => bottomPanel;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        if (data is not ModeChooseData given) return;
        (given.currentCount == MatchCount.Two ? twoPlayersToggle : fourPlayersToggle).IsOn = true;
        assignButton.Clicked.Add(() =>
        {
            given.callback?.Invoke(twoPlayersToggle.IsOn ? MatchCount.Two : MatchCount.Four);
            Close();
        });
    }
}
