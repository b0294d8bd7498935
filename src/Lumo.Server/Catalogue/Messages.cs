using System.Globalization;

namespace Lumo.Server.Catalogue;

/// <summary>The sentences of <c>messages.txt</c>, each with the code under which the client knows it.</summary>
internal sealed class Messages
{
    readonly Dictionary<string, (string Code, Bilingual Text)> _named = [];

    public Messages(CatalogueFiles files)
    {
        files.Table("messages.txt", row => _named.TryAdd(row[0], (row[1], new(row[2], row[3])))
            ? row
            : throw new FormatException($"{row[0]} stands twice"));
    }

    public string Code(string name) => _named[name].Code;

    public string Text(string name, Language language, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, _named[name].Text[language], values);

    /// <summary>The first sentence with this code, or the general one.</summary>
    public string NameOf(string code) => _named.FirstOrDefault(message => message.Value.Code == code).Key ?? "badValue";
}
