namespace Lumo.App.Data;

/// <summary>One avatar of an account.</summary>
public class UserBodyParameter
{
    public long id, userId;
    public int bodyType, renderingStyle;

    /// <summary>The configuration as JSON; absent, empty or "null" while the account has no avatar.</summary>
    public string? body;

    public string? bodyThumbnail, createTime, updateTime;
}
