namespace Lumo.Server.Catalogue;

/// <summary>A piece of music. Its sound and its cover lie on the content host under <paramref name="Asset"/>.</summary>
/// <param name="Time">How long it plays, like "2:35".</param>
internal sealed record Track(int Id, string Asset, string List, Bilingual Name, string Author, string Time);
