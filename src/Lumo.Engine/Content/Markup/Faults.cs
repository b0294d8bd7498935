using System.Reflection;

namespace Lumo.Engine;

/// <summary>What is wrong with one file. Reading goes on after a fault, so that one run names them all.</summary>
internal sealed class Faults
{
    public List<string> Lines { get; } = [];

    public void Add(SourceLine where, string message)
    {
        var line = $"{where}: {message}";
        if (!Lines.Contains(line)) Lines.Add(line);
    }

    /// <summary>Runs one step for an attribute and notes its failure.</summary>
    public void Try(TemplateAttribute attribute, Action step)
    {
        try
        {
            step();
        }
        catch (Exception e) when (e is MarkupException or TargetInvocationException)
        {
            Add(attribute.Source, $"{attribute.Name}=\"{attribute.Value}\": {(e.InnerException ?? e).Message}");
        }
    }

    public void Log()
    {
        foreach (var line in Lines) EngineLog.Error(line);
    }
}
