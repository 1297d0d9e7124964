/*
 * Checks which null tests on scene objects DestroyedObjectAnalyzer reports: each case puts one
 * statement into a small class, compiles it in memory and counts the findings.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Harbour.Analyzers.Tests;

public sealed class DestroyedObjectAnalyzerTests
{
    /// <summary>
    /// The assemblies this test run was started with, split from one long list of paths; the sample
    /// needs Harbour.Engine among them.
    /// </summary>
    private static readonly MetadataReference[] References =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator).Select(static p => MetadataReference.CreateFromFile(p))];

    /// <summary>
    /// The null operators and patterns look at the reference itself and can't call an overloaded
    /// ==. The last cases stay free: Alive() comes first, == is used, or the value is no scene
    /// object.
    /// </summary>
    [Theory]
    [InlineData("kept?.Destroy();", 1)]
    [InlineData("var x = kept ?? other;", 1)]
    [InlineData("kept ??= other;", 1)]
    [InlineData("var x = kept is null;", 1)]
    [InlineData("var x = kept is not null;", 1)]
    [InlineData("var x = kept is { };", 1)]
    [InlineData("kept.Alive()?.Destroy();", 0)]
    [InlineData("var x = kept == null;", 0)]
    [InlineData("var x = kept.GetComponent<Component>() ?? null;", 0)]
    [InlineData("var x = text ?? \"\";", 0)]
    public async Task Refuses_what_misses_destroyed_objects(string line, int faults)
    {
        var source = $$"""
            using Harbour.Engine;
            class Sample
            {
                SceneObject kept, other;
                string text;
                void Run() { {{line}} }
            }
            """;
        var compilation = CSharpCompilation.Create("sample", [CSharpSyntaxTree.ParseText(source)], References,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        // A sample that doesn't compile could yield no findings and so pass the cases that expect
        // 0.
        Assert.DoesNotContain(compilation.GetDiagnostics(), d => d.Severity == DiagnosticSeverity.Error);

        var found = await compilation.WithAnalyzers(ImmutableArray.Create<DiagnosticAnalyzer>(new DestroyedObjectAnalyzer()))
            .GetAnalyzerDiagnosticsAsync();
        Assert.Equal(faults, found.Length);
    }
}
