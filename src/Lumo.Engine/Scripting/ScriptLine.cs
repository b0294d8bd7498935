using System.Globalization;
using System.Text;

namespace Lumo.Engine;

/// <summary>A verb and its words, which are taken one after the other. Words that nobody takes fail the line.</summary>
public sealed class ScriptLine
{
    readonly Queue<(string Text, bool Quoted)> _words;

    ScriptLine(Queue<(string Text, bool Quoted)> words)
    {
        _words = words;
        Verb = words.Dequeue().Text;
    }

    public string Verb { get; }

    public bool AtEnd => _words.Count == 0;

    public bool AtNumber =>
        _words.TryPeek(out var word) && !word.Quoted && float.TryParse(word.Text, CultureInfo.InvariantCulture, out _);

    /// <summary>The next word; <paramref name="what"/> names it in the failure when there is none.</summary>
    public string Word(string what) =>
        _words.TryDequeue(out var word) ? word.Text : throw new ScriptException($"{what} is missing");

    public float Number(string what)
    {
        var word = Word(what);
        return float.TryParse(word, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new ScriptException($"{what} must be a number, not \"{word}\"");
    }

    /// <summary>Takes the next word if it is this one.</summary>
    public bool Takes(string keyword)
    {
        var found = _words.TryPeek(out var word) && !word.Quoted && word.Text == keyword;
        if (found) _words.Dequeue();
        return found;
    }

    /// <summary>All remaining words, with one blank between them.</summary>
    public string Rest()
    {
        var rest = string.Join(' ', _words.Select(word => word.Text));
        _words.Clear();
        return rest;
    }

    /// <summary>None for an empty line or a comment.</summary>
    internal static ScriptLine? Parse(string line)
    {
        var words = new Queue<(string, bool)>();
        for (var i = 0; i < line.Length; i++)
        {
            if (char.IsWhiteSpace(line[i])) continue;
            if (line[i] == '#' && words.Count == 0) break;
            var start = i;
            if (line[i] == '"')
            {
                words.Enqueue((Unquote(line, ref i), true));
                continue;
            }

            while (i < line.Length && !char.IsWhiteSpace(line[i])) i++;
            words.Enqueue((line[start..i], false));
        }

        return words.Count == 0 ? null : new ScriptLine(words);
    }

    static string Unquote(string line, ref int i)
    {
        var text = new StringBuilder();
        while (++i < line.Length)
        {
            if (line[i] == '"') return text.ToString();
            if (line[i] == '\\' && i + 1 < line.Length) text.Append(line[++i] == 'n' ? '\n' : line[i]);
            else text.Append(line[i]);
        }

        throw new ScriptException("a quotation mark is not closed");
    }
}
