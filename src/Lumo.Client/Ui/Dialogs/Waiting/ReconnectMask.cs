/*
 * Blocks the screen with a text, using the inherited Show.
 */
namespace Lumo.App.Panel;

public class ReconnectMask : WaitingMask
{
    public void InitDialog(string content) => Show(content);
}
