using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Harbour.Analyzers;

/// <summary>
/// Destroyed engine objects compare equal to null, but ?., ?? and is null don't see it. This refuses them on kept references:
/// fields, properties, parameters and variables. What a call returns is fresh, as is x.Alive().
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "HARBOUR1",
        "Destroyed objects slip through",
        "\"{0}\" may have been destroyed, which {1} doesn't see: compare with == null, or use .Alive()",
        "Correctness",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.GetTypeByMetadataName("Harbour.Engine.EngineObject") is not { } engineObject)
                return;
            start.RegisterOperationAction(c =>
                Check(c, ((IConditionalAccessOperation)c.Operation).Operation, "?."), OperationKind.ConditionalAccess);
            start.RegisterOperationAction(c => Check(c, ((ICoalesceOperation)c.Operation).Value, "??"), OperationKind.Coalesce);
            start.RegisterOperationAction(c =>
                Check(c, ((ICoalesceAssignmentOperation)c.Operation).Target, "??="), OperationKind.CoalesceAssignment);
            start.RegisterOperationAction(c =>
            {
                var test = (IIsPatternOperation)c.Operation;
                if (IsNullTest(test.Pattern))
                    Check(c, test.Value, "a pattern");
            }, OperationKind.IsPattern);

            void Check(OperationAnalysisContext c, IOperation value, string sign)
            {
                while (value is IConversionOperation conversion)
                    value = conversion.Operand;
                if (IsKept(value) && IsEngineObject(value.Type, engineObject))
                    c.ReportDiagnostic(Diagnostic.Create(Rule, value.Syntax.GetLocation(), value.Syntax.ToString(), sign));
            }
        });
    }

    /// <summary>
    /// A reference that may have outlived its object. Properties that only compute answer as calls do, and what an object
    /// hangs on lives as long as the object.
    /// </summary>
    private static bool IsKept(IOperation value) => value switch
    {
        IPropertyReferenceOperation { Property: var property } => property.Name is not ("Object" or "Parent")
            && (property.SetMethod is not null || property.ContainingType.GetMembers().OfType<IFieldSymbol>()
                .Any(f => SymbolEqualityComparer.Default.Equals(f.AssociatedSymbol, property))),
        _ => value is IFieldReferenceOperation or IParameterReferenceOperation or ILocalReferenceOperation,
    };

    /// <summary>"null", "not null" and "{ }" only ask whether there is something.</summary>
    private static bool IsNullTest(IPatternOperation pattern) => pattern switch
    {
        IConstantPatternOperation constant => constant.Value.ConstantValue is { HasValue: true, Value: null },
        INegatedPatternOperation negated => IsNullTest(negated.Pattern),
        IRecursivePatternOperation recursive => SymbolEqualityComparer.Default.Equals(recursive.MatchedType, recursive.InputType),
        _ => false,
    };

    private static bool IsEngineObject(ITypeSymbol? type, INamedTypeSymbol engineObject)
    {
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(t => IsEngineObject(t, engineObject));
        for (; type is not null; type = type.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(type, engineObject))
                return true;
        }

        return false;
    }
}
