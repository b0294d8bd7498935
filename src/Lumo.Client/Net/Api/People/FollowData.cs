namespace Lumo;

public class FollowData
{
    public long userId;

    /// <summary>0 not followed, 1 followed, 2 both ways; -1 not known.</summary>
    public int status = -1;
}
