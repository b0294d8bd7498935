namespace Lumo.App.Panel;

/// <summary>The pieces of a screen that come and go together, each over its own side. The first one counts.</summary>
public sealed class SlidingPieces
{
    readonly UIObjectAnimationHelper _slides = new();
    readonly List<(SceneObject Piece, int Side)> _pieces = [];

    /// <summary>On their way out, where a second tap can still reach them.</summary>
    bool _makesWay;

    /// <param name="side">One of the sides of <see cref="UIObjectAnimationHelper"/>.</param>
    public void Add(Component piece, int side)
    {
        _slides.PrepareForUIAnimation(piece.Object);
        _pieces.Add((piece.Object, side));
    }

    public void Enter(Action? done = null)
    {
        foreach (var (piece, side) in _pieces)
        {
            _slides.PlayEnterAnimation(piece, side, done);
            done = null;
        }
    }

    public void Exit(Action? done = null)
    {
        foreach (var (piece, side) in _pieces)
        {
            _slides.PlayExitAnimation(piece, side, done);
            done = null;
        }
    }

    /// <summary>
    /// Goes, opens a popup, and comes back when that closes by its own decision. Of two quick taps the first one counts.
    /// </summary>
    /// <param name="onPushOther">Runs when the popup is taken down instead.</param>
    /// <param name="returned">Also runs when the popup could not be opened, or the user has left the screen meanwhile.</param>
    /// <param name="successCallBack">For the popup, which may hand it on.</param>
    public void MakeWayFor(
        string popup, Action? onPushOther = null, Action? returned = null, Action<Component>? successCallBack = null)
    {
        if (_makesWay) return;
        _makesWay = true;
        var screen = UIPanelManager.Instance.currentPanel;
        var data = new ProduceAssetPanelData
        {
            currentOption = popup, onExit = Return, onPushOther = onPushOther, successCallBack = successCallBack
        };
        Exit(() =>
        {
            _makesWay = false;
            var isLeft = UIPanelManager.Instance.currentPanel != screen;
            if (isLeft || !UIPopupPanelManager.Instance.PushPanel(popup, data)) Return();
        });

        void Return()
        {
            Enter();
            returned?.Invoke();
        }
    }
}
