/*
 * Judges by reported releases and gets whether a cached object is due for destruction.
 */
namespace Orvin.Foundation.Pool;

public interface IAutoDestroyStrategy : IDisposable
{
    void OnRelease(object obj);

    void OnGet(object obj);

    bool CheckDestroy(object obj);
}
