using Lumo.App.Panel;

namespace Lumo.App.Produce;

/// <summary>With how many people the user wants to shoot, on a page of its own. Links open it by its name.</summary>
public class MatchMainPanel : BasePanel
{
    public Button exitButton, matchButton, changeModeButton;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        changeModeButton.Clicked.Add(() => Popups.PushPanel(
            ScreenName.MatchModeChoosePopupPanel,
            new ModeChooseData(MatchCount.Value, static count => MatchCount.Value = count)));
    }

    protected override void OnFrame() => matchButton.Object.Active = _subPopupPanel == "";
}
