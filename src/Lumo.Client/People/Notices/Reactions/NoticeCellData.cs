using Lumo.App.Data;

namespace Lumo.App.Notice;

/// <summary>The row of a notice.</summary>
public class NoticeCellData
{
    public required NoticeData post;

    /// <summary>Who did it.</summary>
    public required UserDataSingleInstanced trigger;

    /// <summary>As it is shown.</summary>
    public required string text, date;

    /// <summary>It has come since the user looked, and they have not followed it yet.</summary>
    public bool isNew;

    public int cellHeight;
}
