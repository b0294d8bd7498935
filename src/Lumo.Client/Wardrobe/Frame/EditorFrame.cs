namespace Lumo.App.Panel;

/// <summary>
/// What surrounds an editor's content: tools at the left and a menu at the right, with the avatar between them. They
/// slide in and out, and make way for the avatar until the next tap.
/// </summary>
/// <param name="panel">Its layout must be up to date.</param>
/// <param name="menu">Stands in its home.</param>
public sealed class EditorFrame(BasePanel panel, RectNode menu)
{
    const float SlideSeconds = 0.3f;

    readonly UIObjectAnimationHelper _slides = new();
    readonly List<(SceneObject Piece, int Side)> _pieces = [];
    readonly List<SceneObject> _hidden = [];

    public RectNode Menu { get; private set; } = menu;

    Vector2 Home { get; } = menu.AnchoredPosition;

    Vector2 Outside => Home + new Vector2(Menu.Area.Width, 0);

    /// <summary>A tool that comes and goes with the menu; none is left out.</summary>
    public EditorFrame Add(Component? piece, int side = UIObjectAnimationHelper.Left)
    {
        if (!piece) return this;
        _slides.PrepareForUIAnimation(piece.Object);
        _pieces.Add((piece.Object, side));
        return this;
    }

    public void Enter()
    {
        panel.Node.LocalPosition = Vector3.Zero;
        foreach (var (piece, side) in _pieces) _slides.PlayEnterAnimation(piece, side);
        Menu.AnchoredPosition = Outside;
        Slide(Home);
    }

    /// <summary>An open slider closes: it belongs to this editor.</summary>
    public void Leave()
    {
        SliderControl.Close();
        foreach (var (piece, side) in _pieces) _slides.PlayExitAnimation(piece, side);
        Slide(Outside);
    }

    /// <summary>The menu goes, and then another one comes in its place.</summary>
    public void Exchange(RectNode next)
    {
        var last = Menu;
        Menu = next;
        last.MoveTo(Outside, SlideSeconds).With(Ease.InQuad).OnDone(() =>
        {
            // The next one may have had to go already.
            if (Menu != next) return;
            next.AnchoredPosition = Outside;
            next.MoveTo(Home, SlideSeconds).With(Ease.OutQuad);
        });
    }

    /// <summary>
    /// Hides what is shown, and brings exactly that back at the next tap: what was hidden before stays hidden.
    /// </summary>
    public void ShowAvatarOnly(params Component?[] staying)
    {
        _hidden.Clear();
        _hidden.AddRange(_pieces.Select(piece => piece.Piece).Append(Menu.Object));
        if (SliderControl.currentSlider.OrNull() is { } slider) _hidden.Add(slider.Object);
        _hidden.RemoveAll(piece => !piece || !piece.Active || staying.Any(one => one && one.Object == piece));
        foreach (var piece in _hidden) piece.Active = false;
        PinchDataManager.Instance.CreateFullScreenButton(panel.Node, () =>
        {
            foreach (var piece in _hidden.Where(piece => piece)) piece.Active = true;
        });
    }

    void Slide(Vector2 to) => Menu.MoveTo(to, SlideSeconds).With(Ease.OutQuad)
        .OnDone(() => UIPanelManager.Instance.PanelFinishedAnimation(panel));
}
