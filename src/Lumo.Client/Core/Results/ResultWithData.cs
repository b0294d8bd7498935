namespace Lumo.App.Data;

/// <summary>How a local operation ended.</summary>
public class ResultWithData<T>
{
    public bool success;
    public T? data;
    public string? error;
}
