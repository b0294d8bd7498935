using Lumo.App.Data;

namespace Lumo;

/// <summary>A row in any list of people.</summary>
public record FansFeedData
{
    public int collapsedSize;
    public UserDataSingleInstanced user;

    /// <summary>The cursor for the page after this row.</summary>
    public int followId;

    /// <summary>Where people are picked: this one is.</summary>
    public bool isSelected;
}
