namespace Lumo.Content.Steps.Avatars;

/// <summary>One appearance entry that a part declares, with its default value.</summary>
sealed record AppearanceEntry(TableLine Line, string Id, string Renderer, string Material,
    string Property, string Value)
{
    public string Type => Line[1];

    public string Key => $"{Renderer}/{Material}/{Property}";
}
