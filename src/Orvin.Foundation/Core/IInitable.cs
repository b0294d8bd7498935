/*
 * Initialisation as a call of its own, without arguments or result.
 */
namespace Orvin.Foundation.Core;

public interface IInitable
{
    void Init();
}
