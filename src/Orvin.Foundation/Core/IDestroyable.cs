/*
 * Teardown on request; BaseObject implements it so that a second call does nothing.
 */
namespace Orvin.Foundation.Core;

public interface IDestroyable
{
    void Destroy();
}
