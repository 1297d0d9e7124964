/*
 * Checks that FolderOrderAnalyzer reports code that uses something from a folder higher in the
 * order than its own. Each case adds one file to three fixed ones, compiles them in memory under
 * invented paths, and compares the ids of the findings.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Harbour.Analyzers.Tests;

public sealed class FolderOrderAnalyzerTests
{
    /// <summary>
    /// Folders on one line are equals: Net may use Row from Data, and the case with Net/Line.cs
    /// expects no finding.
    /// </summary>
    private const string Order = """
        # The lowest first.
        Core
        Data Net
        Ui

        """;

    /// <summary>
    /// Known is spread over Core and Data, so its members are judged one by one: Core may read
    /// Early but not Late. Filled is declared in Core and only implemented in Data, which leaves
    /// Core free to call it. A field that merely shares the name Row is no use of the class.
    /// </summary>
    [Theory]
    [InlineData("Ui/Panel.cs", "class Panel { Row row = new(); }", "")]
    [InlineData("Net/Line.cs", "class Line { Row row = new(); }", "")]
    [InlineData("Core/Start.cs", "class Start { Row row = new(); }", "HARBOUR2")]
    [InlineData("Core/Start.cs", "class Start { void Run() => Row.Read(); }", "HARBOUR2")]
    [InlineData("Core/Start.cs", "class Start { int Row = 1; int Run() => Row; }", "")]
    [InlineData("Core/Start.cs", "class Start { int Run() => Known.Early; }", "")]
    [InlineData("Core/Start.cs", "class Start { int Run() => Known.Late; }", "HARBOUR2")]
    [InlineData("Core/Start.cs", "class Start { int Run() => Known.Count(); }", "HARBOUR2")]
    [InlineData("Ui/Panel.cs", "class Panel { int Run() => Known.Late; }", "")]
    [InlineData("Core/Start.cs", "class Start { int Run() => Known.Filled(); }", "")]
    public async Task A_folder_calls_only_those_it_is_built_on(string file, string code, string faults)
    {
        SyntaxTree[] trees =
        [
            CSharpSyntaxTree.ParseText("class Row { public static void Read() { } }", path: "/game/Data/Row.cs"),
            CSharpSyntaxTree.ParseText("static partial class Known { public static int Early; public static partial int Filled(); }", path: "/game/Core/Known.cs"),
            CSharpSyntaxTree.ParseText("static partial class Known { public static int Late; public static int Count() => 1; public static partial int Filled() => 2; }", path: "/game/Data/Known.Rows.cs"),
            CSharpSyntaxTree.ParseText(code, path: "/game/" + file),
        ];
        var compilation = CSharpCompilation.Create("sample", trees, [MetadataReference.CreateFromFile(typeof(object).Assembly.Location)],
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        Assert.DoesNotContain(compilation.GetDiagnostics(), d => d.Severity == DiagnosticSeverity.Error);

        var found = await compilation
            .WithAnalyzers([new FolderOrderAnalyzer()], new AnalyzerOptions([new TextFile("/game/FolderOrder.txt", Order)]))
            .GetAnalyzerDiagnosticsAsync();
        // Joined ids check the number too: none gives the empty text, and a second finding would
        // make "HARBOUR2 HARBOUR2" and fail.
        Assert.Equal(faults, string.Join(' ', found.Select(static d => d.Id)));
    }

    /// <summary>
    /// Hands the analyzer the order from memory, so that no file has to exist on disk.
    /// </summary>
    private sealed class TextFile(string path, string text) : AdditionalText
    {
        public override string Path => path;

        public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
    }
}
