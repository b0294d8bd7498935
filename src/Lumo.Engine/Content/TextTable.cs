namespace Lumo.Engine;

/// <summary>One record of a table with its line number.</summary>
public readonly record struct TableLine(int Number, string[] Fields);

/// <summary>The form of all tables of the content: a record a line, fields separated by " | ", "#" starts a comment line.</summary>
public static class TextTable
{
    public static IEnumerable<TableLine> Read(string text)
    {
        var number = 0;
        foreach (var line in text.Split('\n', StringSplitOptions.TrimEntries))
        {
            number++;
            if (line is not ("" or ['#', ..])) yield return new TableLine(number, line.Split(" | ", StringSplitOptions.TrimEntries));
        }
    }
}
