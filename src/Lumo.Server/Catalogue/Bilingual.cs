namespace Lumo.Server.Catalogue;

internal sealed record Bilingual(string En, string Zh)
{
    public string this[Language language] => language == Language.English ? En : Zh;

    /// <summary>In either language.</summary>
    public bool Says(string text) => text == En || text == Zh;
}
