using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Harbour.Analyzers;

/// <summary>
/// The folders of a project are built on each other, in the order that its FolderOrder.txt gives: no file names a type of a later
/// folder, or what a later folder adds to a partial type. What a folder wants of later ones it declares as a partial method.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FolderOrderAnalyzer : DiagnosticAnalyzer
{
    private const string ListName = "FolderOrder.txt";

    private static readonly DiagnosticDescriptor Rule = new(
        "HARBOUR2",
        "A folder reaches into one that is built on it",
        "{0} may not call {1}, which is built on it: let {2} come to this file by an event, a parameter or a partial method, or move the code there",
        "Design",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            if (start.Options.AdditionalFiles.FirstOrDefault(static f => Path.GetFileName(f.Path) == ListName) is not { } list)
                return;
            var order = FolderOrder.Read(list, start.CancellationToken);
            var types = new TypePlaces(start.Compilation, order, start.CancellationToken);

            start.RegisterSyntaxNodeAction(c =>
            {
                var name = (SimpleNameSyntax)c.Node;
                var file = order.FileOf(name.SyntaxTree);
                if (!types.MayBeAfter(name.Identifier.ValueText, file)
                    || c.SemanticModel.GetSymbolInfo(name, c.CancellationToken).Symbol is not { } symbol
                    || types.FolderOf(symbol) is not { } folder || !order.IsAfter(folder, file))
                    return;
                c.ReportDiagnostic(Diagnostic.Create(Rule, name.GetLocation(), FolderOrder.FolderOf(file), folder,
                    name.Identifier.ValueText));
            }, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        });
    }

    /// <summary>Where the project declares its types, and the members of those whose parts lie in several folders.</summary>
    private sealed class TypePlaces
    {
        private readonly FolderOrder order;

        /// <summary>
        /// The last folder that declares something of this name: a quick test before the compiler is asked what a name means.
        /// </summary>
        private readonly Dictionary<string, string> lastFolders = [];

        public TypePlaces(Compilation compilation, FolderOrder order, CancellationToken stop)
        {
            this.order = order;
            foreach (var tree in compilation.SyntaxTrees)
            {
                var folder = FolderOrder.FolderOf(order.FileOf(tree));
                foreach (var node in tree.GetRoot(stop)
                    .DescendantNodes(static n => n is CompilationUnitSyntax or BaseNamespaceDeclarationSyntax))
                {
                    if (node is BaseTypeDeclarationSyntax or DelegateDeclarationSyntax)
                        AddNames((MemberDeclarationSyntax)node, folder);
                    if (node is TypeDeclarationSyntax type && type.Modifiers.Any(SyntaxKind.PartialKeyword))
                    {
                        foreach (var member in type.Members)
                            AddNames(member, folder);
                    }
                }
            }
        }

        public bool MayBeAfter(string name, string file) =>
            lastFolders.TryGetValue(name, out var folder) && order.IsAfter(folder, file);

        /// <summary>
        /// A type is in the first folder that declares a part of it. Its members are where they are declared if its parts lie in
        /// several folders; otherwise naming the type is what counts. None for what others declare.
        /// </summary>
        public string? FolderOf(ISymbol symbol)
        {
            if (symbol is IMethodSymbol { MethodKind: MethodKind.Constructor })
                symbol = symbol.ContainingType;
            if (symbol is INamedTypeSymbol { ContainingType: null })
                return FoldersOf(symbol).FirstOrDefault();
            return symbol.ContainingType is { } type && FoldersOf(type).Distinct().Skip(1).Any()
                ? FoldersOf(symbol).FirstOrDefault() : null;
        }

        private IEnumerable<string> FoldersOf(ISymbol symbol) => symbol.OriginalDefinition.DeclaringSyntaxReferences
            .Select(r => FolderOrder.FolderOf(order.FileOf(r.SyntaxTree))).OrderBy(order.Rank);

        private void AddNames(MemberDeclarationSyntax member, string folder)
        {
            IEnumerable<SyntaxToken> names = member switch
            {
                BaseTypeDeclarationSyntax type => [type.Identifier],
                DelegateDeclarationSyntax type => [type.Identifier],
                MethodDeclarationSyntax method => [method.Identifier],
                PropertyDeclarationSyntax property => [property.Identifier],
                EventDeclarationSyntax happening => [happening.Identifier],
                BaseFieldDeclarationSyntax fields => fields.Declaration.Variables.Select(static field => field.Identifier),
                _ => [],
            };
            foreach (var name in names.Select(static name => name.ValueText))
            {
                if (!lastFolders.TryGetValue(name, out var known) || order.Rank(folder) > order.Rank(known))
                    lastFolders[name] = folder;
            }
        }
    }
}
