/*
 * An action run without arguments or result: its data lies in the implementing object.
 */
namespace Orvin.Foundation.Command;

public interface ICommand
{
    void Execute();
}
