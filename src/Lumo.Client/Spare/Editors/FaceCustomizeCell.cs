/*
 * Passes its index to the owner, then shows itself as pressed.
 */
namespace Lumo.App.Panel;

public class FaceCustomizeCell : MarkedCell
{
    public int index;
    public Action<int>? func;

    public void Active() => Select(() => func?.Invoke(index));
}
