namespace Lumo.Server.Storage;

/// <summary>Why storage refuses; the name travels in the header "lumo-storage-error".</summary>
internal sealed class StorageError(string name, int status = StatusCodes.Status400BadRequest) : Exception(name)
{
    public int Status => status;

    public static StorageError TooLarge() => new("EntityTooLarge", StatusCodes.Status413PayloadTooLarge);

    public static StorageError Denied(string name = "AccessDenied") => new(name, StatusCodes.Status403Forbidden);
}
