/*
 * Passes its id to the owner, then shows itself as pressed.
 */
namespace Lumo.App.Panel;

public class FaceSecondCell : MarkedCell
{
    public int id;
    public Action<int>? func;

    public void SetDefult() => Select(() => func?.Invoke(id));
}
