namespace Lumo.App;

/// <summary>What a report is about.</summary>
public class ReportData
{
    public const int Post = 1, Comment = 2, User = 3;

    /// <summary><see cref="Post"/>, <see cref="Comment"/> or <see cref="User"/>.</summary>
    public int type;

    /// <summary>The id of what is reported.</summary>
    public long sourceId;

    public long reporterId, accusedId;

    /// <summary>The reason that was chosen.</summary>
    public string title = "";

    /// <summary>Where the user lands after the report.</summary>
    public string lastPanel = "";
}
