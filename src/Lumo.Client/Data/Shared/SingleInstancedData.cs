namespace Lumo.App.Data;

public delegate void SingleInstancedDataOnChange<in T>(T data);

/// <summary>
/// Something that the server knows by an id, held once in the process. Every view of it binds to the same record;
/// partial updates are merged field by field, and the views are told once when something changed.
/// </summary>
public abstract class SingleInstancedData<ThisType, UpdateDataType>
    where ThisType : SingleInstancedData<ThisType, UpdateDataType>
    where UpdateDataType : class
{
    readonly Lock _lockObj = new();
    SingleInstancedDataOnChange<ThisType>? _onChange;
    bool _invokingOnChange;

    /// <summary>A callback is held once; subscribing again moves it to the end.</summary>
    public void SubscribeChangeEvent(SingleInstancedDataOnChange<ThisType> callback) =>
        _onChange = _onChange - callback + callback;

    public void UnsubscribeChangeEvent(SingleInstancedDataOnChange<ThisType> callback) => _onChange -= callback;

    /// <summary>An update from inside one of this record's own callbacks is dropped.</summary>
    public virtual void UpdateData(UpdateDataType? update)
    {
        if (update == null || _invokingOnChange) return;
        bool changed;
        lock (_lockObj)
        {
            changed = Merge(update);
        }

        if (changed) OnChangeData();
    }

    /// <summary>
    /// Takes what the update gives and answers whether the views must be told. Runs under the record's lock.
    /// </summary>
    protected virtual bool Merge(UpdateDataType update) => false;

    /// <summary>A callback that throws is logged, and those after it miss this change.</summary>
    protected void OnChangeData()
    {
        _invokingOnChange = true;
        try
        {
            _onChange?.Invoke((ThisType)this);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }
        finally
        {
            _invokingOnChange = false;
        }
    }

    /// <summary>An empty text is "not given".</summary>
    protected static bool Take(ref string? held, string? given) => !string.IsNullOrEmpty(given) && Set(ref held, given);

    /// <summary>A negative number is "not given".</summary>
    protected static bool Take(ref int held, int given) => given >= 0 && Set(ref held, given);

    /// <inheritdoc cref="Take(ref int, int)"/>
    protected static bool Take(ref long held, long given) => given >= 0 && Set(ref held, given);

    /// <summary>For ids, which never change once they are known.</summary>
    protected static bool TakeOnce(ref long held, long given) => held < 0 && Take(ref held, given);

    protected static bool Set<T>(ref T held, T given)
    {
        if (EqualityComparer<T>.Default.Equals(held, given)) return false;
        held = given;
        return true;
    }
}
