namespace Lumo;

/// <summary>A user's presence.</summary>
public partial class OnlineStatus
{
    /// <summary>The numbers are the server's.</summary>
    public enum Status { OnLine = 1, Busy = 2, OffLine = 3 }
}
