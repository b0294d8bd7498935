namespace Lumo.App;

/// <summary>For the screen where people are picked for a mention.</summary>
public class RemindInfo
{
    /// <summary>Called when somebody has been picked.</summary>
    public required Action confirmAction;

    /// <summary>Gets those who are picked: name and number.</summary>
    public required Dictionary<string, long> dic;
}
