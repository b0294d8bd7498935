using Lumo.Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Lumo.Tools.Tests;

public class DestroyedObjectAnalyzerTests
{
    static readonly MetadataReference[] References =
    [
        MetadataReference.CreateFromFile(typeof(object).Assembly.Location),
        MetadataReference.CreateFromFile(System.Reflection.Assembly.Load("System.Runtime").Location),
        MetadataReference.CreateFromFile(typeof(EngineObject).Assembly.Location)
    ];

    [Theory]
    [InlineData("label?.Text", true)]
    [InlineData("label ?? other", true)]
    [InlineData("label ??= other", true)]
    [InlineData("label is null", true)]
    [InlineData("label is not { }", true)]
    [InlineData("part?.Name", true)]
    [InlineData("label == null", false)]
    [InlineData("label.OrNull()?.Text", false)]
    [InlineData("label.Text?.Length", false)]
    public async Task Only_tests_that_miss_a_destruction_are_refused(string expression, bool refused)
    {
        var stop = TestContext.Current.CancellationToken;
        var source = $$"""
            using Lumo.Engine;
            class Probe { object Use<T>(Label label, Label other, T part) where T : Component => {{expression}}; }
            """;
        var compilation = CSharpCompilation.Create(
            "Probe", [CSharpSyntaxTree.ParseText(source, cancellationToken: stop)],
            References, new(OutputKind.DynamicallyLinkedLibrary));

        var found = await compilation.WithAnalyzers([new DestroyedObjectAnalyzer()]).GetAllDiagnosticsAsync(stop);

        Assert.Equal(refused ? ["LUMO001"] : [],
            found.Where(d => d.Severity == DiagnosticSeverity.Error).Select(d => d.Id));
    }
}
