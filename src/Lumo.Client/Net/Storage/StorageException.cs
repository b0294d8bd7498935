namespace Lumo;

/// <param name="errorCode">The store's own word for a refusal; none when it was not reached or not understood.</param>
sealed class StorageException(string message, string? errorCode = null) : IOException(message)
{
    public string? ErrorCode => errorCode;
}
