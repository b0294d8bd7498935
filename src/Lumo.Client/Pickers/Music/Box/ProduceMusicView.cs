/*
 * Carries the music cell that ProduceMusicScrollController fills for a list entry.
 */
namespace Lumo.App.CreatePanel;

public class ProduceMusicView : ListCell
{
    public ProduceMusicCell musicCell;
}
