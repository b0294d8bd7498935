namespace Lumo.App.UI;

/// <summary>The colour of what stands between two tokens, such as a mention from "@" to the next blank.</summary>
[Serializable]
public class TextTokenColorDefine
{
    public string startToken = "", endToken = "";
    public Color color;

    /// <summary>From each start token to just behind its end token.</summary>
    internal IEnumerable<(int Start, int End)> SpansIn(string text)
    {
        if (string.IsNullOrEmpty(startToken) || string.IsNullOrEmpty(endToken)) yield break;
        for (var from = 0; text.IndexOf(startToken, from, StringComparison.Ordinal) is var start and >= 0;)
        {
            var end = text.IndexOf(endToken, start + startToken.Length, StringComparison.Ordinal);
            if (end < 0) yield break;
            from = end + endToken.Length;
            yield return (start, from);
        }
    }
}
