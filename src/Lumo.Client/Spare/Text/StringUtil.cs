namespace Utilities;

public static class StringUtil
{
    /// <summary>Fills "%0", "%1" and so on, in this order; so it serves for ten values at most.</summary>
    public static string Format(string text, params object[] values)
    {
        for (var i = 0; i < values.Length; i++)
        {
            ArgumentNullException.ThrowIfNull(values[i], nameof(values));
            text = text.Replace($"%{i}", values[i].ToString());
        }

        return text;
    }
}
