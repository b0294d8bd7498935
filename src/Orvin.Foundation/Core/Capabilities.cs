namespace Orvin.Foundation.Core;

public interface IInitable
{
    void Init();
}

public interface IUpdatable
{
    /// <param name="deltaTime">Seconds since the last frame.</param>
    void Update(float deltaTime);
}

public interface IDestroyable
{
    void Destroy();
}

public interface ICreatable
{
    void Create();
}

/// <summary>A pooled object that wants to know when it is handed out and when it comes back.</summary>
public interface IBeAble
{
    void Enable();

    void Disable();
}

/// <summary>Anything that owns a logger.</summary>
public interface IContext
{
    ILogger? Logger { get; }
}

public interface IPool<T> where T : class
{
    T? Get();

    void Release(T? obj);
}
