namespace Lumo;

/// <summary>Swallows the drags on a row, so that nothing around it scrolls.</summary>
public class HorizontalDrugChangeBox : Component, IBeginDrag, IDragging, IEndDrag
{
    public void OnBeginDrag(PointerEvent e)
    {
    }

    public void OnDrag(PointerEvent e)
    {
    }

    public void OnEndDrag(PointerEvent e)
    {
    }
}
