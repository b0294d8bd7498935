namespace Lumo.App.Notice;

/// <summary>Somebody wants to be the user's friend.</summary>
public class FriendRequestData
{
    public const int Open = 1, Accepted = 2, Closed = 3, Declined = 4;

    public long id, applicantId;
    public string applicantName = "", applicantAvatar = "", applicantIntro = "";
    public int applyStatus;

    /// <summary>In milliseconds since 1970.</summary>
    public long applyDate;
}
