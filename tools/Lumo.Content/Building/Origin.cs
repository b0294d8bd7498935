namespace Lumo.Content.Building;

/// <summary>A place in the sources, for messages.</summary>
readonly record struct Origin(string File, int Line = 1)
{
    public static implicit operator Origin(string file) => new(file);

    public static implicit operator Origin(TableLine line) => new(line.File, line.Number);

    public ContentFault Fault(string reason) => new(File, Line, reason);

    public override string ToString() => $"{File}({Line})";
}
