namespace Lumo.Server.Catalogue;

/// <summary>A line of a table: fields between " | ".</summary>
internal sealed record TableRow(string[] Fields)
{
    public string this[int index] =>
        index < Fields.Length ? Fields[index] : throw new FormatException($"field {index + 1} is missing");
}
