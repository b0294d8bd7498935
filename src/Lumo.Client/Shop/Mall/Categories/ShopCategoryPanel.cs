using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>The whole mall at a glance: its parts on the left, the kinds of things in them on the right.</summary>
public class ShopCategoryPanel : BasePanel
{
    public Button exitButton;
    public UIScrollView scrollView;

    bool _first = true, _shouldExit;

    public override void OnLoad(object? data) => exitButton.Clicked.Add(Close);

    public override void OnBeforeEnter()
    {
        if (_first) scrollView.LoadLatestData();
        _first = false;
    }

    /// <summary>In a room this page is a step, which the room leaves.</summary>
    public override bool CanPopPanel()
    {
        if (_shouldExit) return true;
        _shouldExit = true;
        RoomStep.Back(this);
        return false;
    }
}
