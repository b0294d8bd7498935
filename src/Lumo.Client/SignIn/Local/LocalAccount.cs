namespace Lumo.NativeServices;

/// <summary>A test account that the backend keeps in place of one at another provider.</summary>
public class LocalAccount
{
    /// <summary>None for one that is still to be made.</summary>
    public string? uid;

    public string name = "";
}
