namespace Lumo.Server.Catalogue;

/// <summary>What residents say when they meet people.</summary>
internal sealed class Smalltalk
{
    const string File = "chat.json";

    readonly Book _book;

    public Smalltalk(CatalogueFiles files, ResidentList residents)
    {
        _book = files.Json<Book>(File);
        Bilingual[] Named(Bilingual[] lines) => Array.ConvertAll(lines, line => residents.Named(line, File));
        Moments = _book.Moments.ToDictionary(moment => moment.Key, moment => Named(moment.Value));
    }

    /// <summary>By what has happened: somebody enters, the bench is good, a clover is found ...</summary>
    public IReadOnlyDictionary<string, Bilingual[]> Moments { get; }

    /// <summary>About a map.</summary>
    public IReadOnlyList<Bilingual> About(WorldMap map) => _book.Places.GetValueOrDefault(map.Asset, []);

    /// <summary>Answers to the first group of words of which the line has one; none for other lines.</summary>
    public IReadOnlyList<Bilingual> AnswersTo(string line)
    {
        var words = $" {string.Concat(line.ToLowerInvariant().Select(sign => char.IsPunctuation(sign) ? ' ' : sign))} ";
        return _book.Answers.FirstOrDefault(answer => Array.Exists(answer.Words, word =>
            char.IsAsciiLetter(word[0]) ? words.Contains($" {word} ") : line.Contains(word)))?.Say ?? [];
    }

    sealed record Book(
        Dictionary<string, Bilingual[]> Places, Dictionary<string, Bilingual[]> Moments, Answer[] Answers);

    sealed record Answer(string[] Words, Bilingual[] Say);
}
