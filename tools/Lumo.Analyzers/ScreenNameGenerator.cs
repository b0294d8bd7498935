using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Lumo.Analyzers;

/// <summary>
/// Writes the class `ScreenName` from the property `ScreenNames`, the file names of the screens' templates, so that a misspelt
/// screen does not compile. It never sees the files: a change in one need not compile anything.
/// </summary>
[Generator(LanguageNames.CSharp)]
public sealed class ScreenNameGenerator : IIncrementalGenerator
{
    const string Opening = """
        namespace Lumo;

        /// <summary>The name of every screen and popup, by which it is opened.</summary>
        public static class ScreenName
        {

        """;

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var names = context.AnalyzerConfigOptionsProvider.Select(static (options, _) =>
            options.GlobalOptions.TryGetValue("build_property.ScreenNames", out var names) ? names : "");
        context.RegisterSourceOutput(names, Write);
    }

    static void Write(SourceProductionContext context, string names)
    {
        if (names == "") return;
        var source = new StringBuilder(Opening);
        foreach (var name in names.Split([' '], StringSplitOptions.RemoveEmptyEntries))
            source.Append($"    public const string {name} = \"{name}\";\n");
        context.AddSource("ScreenName.g.cs", SourceText.From(source.Append("}\n").ToString(), Encoding.UTF8));
    }
}
