/*
 * At a tap, passes itself to the owner, then shows as pressed.
 */
namespace Lumo.App.Panel;

public class BodySecondCell : MarkedCell
{
    public Action<BodySecondCell>? func;

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(() => Select(() => func?.Invoke(this)));
}
