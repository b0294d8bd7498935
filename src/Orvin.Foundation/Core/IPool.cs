/*
 * Hands out and takes back objects; both directions allow for null.
 */
namespace Orvin.Foundation.Core;

public interface IPool<T> where T : class
{
    T? Get();

    void Release(T? obj);
}
