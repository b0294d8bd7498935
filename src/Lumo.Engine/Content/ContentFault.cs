namespace Lumo.Engine;

/// <summary>
/// Something wrong in a content file. The message has the form that editors and the build can follow.
/// </summary>
public sealed class ContentFault(string file, int line, string reason) : Exception($"{file}({line}): {reason}")
{
    public string File { get; } = file;

    public int Line { get; } = line;

    public string Reason { get; } = reason;
}
