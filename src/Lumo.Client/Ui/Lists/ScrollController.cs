namespace Lumo.App;

/// <summary>A scroll area that tells whether the user is dragging it, and whose content can be faded.</summary>
public class ScrollController : ScrollArea
{
    public bool IsDrag { get; set; }

    public override void OnBeginDrag(PointerEvent e)
    {
        IsDrag = true;
        base.OnBeginDrag(e);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        IsDrag = false;
        base.OnEndDrag(e);
    }

    protected override void OnStarted()
    {
        if (Content && !Content.Get<UiGroup>()) Content.Add<UiGroup>();
    }

    protected override void OnDisabled() => IsDrag = false;
}
