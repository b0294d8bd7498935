/*
 * Creation as a call of its own, apart from the constructor.
 */
namespace Orvin.Foundation.Core;

public interface ICreatable
{
    void Create();
}
