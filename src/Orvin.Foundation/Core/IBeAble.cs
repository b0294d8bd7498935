namespace Orvin.Foundation.Core;

/// <summary>A pooled object that wants to know when it is handed out and when it comes back.</summary>
public interface IBeAble
{
    void Enable();

    void Disable();
}
