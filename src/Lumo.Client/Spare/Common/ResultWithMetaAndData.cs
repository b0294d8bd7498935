namespace Lumo.App.Data;

/// <summary>How a local operation with two payloads ended.</summary>
public class ResultWithMetaAndData<T, U>
{
    public bool success;
    public T? metaData;
    public U? data;
    public string? error;
}
