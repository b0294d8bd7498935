namespace Lumo.App.Data;

/// <summary>For screens that stay open over midnight.</summary>
public sealed class DayWatch
{
    int _day = Today;

    /// <summary>The number of the local day.</summary>
    public static int Today => DateOnly.FromDateTime(ServerMetaData.Current.GetCurrentServerLocalDateTime()).DayNumber;

    /// <summary>Once after each midnight.</summary>
    public bool HasNewDay()
    {
        if (Today <= _day) return false;
        _day = Today;
        return true;
    }
}
