namespace Lumo.Server.Catalogue;

internal sealed record Bilingual(string En, string Zh)
{
    public string this[Language language] => language == Language.English ? En : Zh;
}
