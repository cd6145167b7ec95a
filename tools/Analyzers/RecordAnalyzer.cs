/*
 * Reports records that would lose data when they are sent. At the start of a compilation it
 * gathers the known ids into one set of names, which the checks of all types then share. Check
 * first looks for the id of a record, and then, for messages, requests and responses, compares the
 * public fields with the names that occur in the Fields method. Both steps work on names in the
 * source, not on what the code does when it runs.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// Checks that records are sent completely. Without an id, a record would be written as its base class, or not at all. In messages,
/// requests and responses, the method <c>Fields</c> must pass on every field. Other records can have fields for the local program only.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class RecordAnalyzer : DiagnosticAnalyzer
{
    const string FieldsMethod = "Fields";

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule.Record];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            // A compilation that doesn't know SerializeType has no ids to compare with, so nothing
            // is registered for it.
            if (start.Compilation.GetTypeByMetadataName("Common.SerializeType") is not { } ids) return;
            // The ids of some classes have other names, which RecordClasses lists.
            var listedClasses = start.Compilation.GetTypeByMetadataName("Common.RecordClasses")?.DeclaringSyntaxReferences
                .SelectMany(part => part.GetSyntax().DescendantNodes().OfType<LiteralExpressionSyntax>())
                .Select(text => text.Token.ValueText);
            // Every literal in the source of RecordClasses counts as a listed name. The set is
            // immutable, since checks can read it concurrently.
            var names = ids.GetMembers().Select(id => id.Name).Concat(listedClasses ?? []).ToImmutableHashSet();
            start.RegisterSymbolAction(symbol => Check(symbol, names), SymbolKind.NamedType);
        });
    }

    static void Check(SymbolAnalysisContext context, ImmutableHashSet<string> names)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        if (!IsA("MySerializable")) return;
        // An abstract class has no instances of its own to write, so it needs no id.
        if (!type.IsAbstract && !names.Contains(type.Name) && !IsMarked(type, "WrittenAsBaseAttribute"))
            Report(type, $"{type.Name} needs an id of the same name in SerializeType.");
        if (!IsA("MessageData") && !IsA("RequestData") && !IsA("ResponseData")) return;
        // Looks at members declared in this type alone. Inherited fields are checked when their
        // own class is.
        var method = type.GetMembers(FieldsMethod).FirstOrDefault();
        // Any mention of a name inside Fields counts as sending it. Without such a method the set
        // is empty, and every field that qualifies is reported.
        var sent = method?.DeclaringSyntaxReferences.SelectMany(part => part.GetSyntax().DescendantNodes().OfType<IdentifierNameSyntax>())
            .Select(name => name.Identifier.ValueText).ToImmutableHashSet() ?? [];
        foreach (var field in type.GetMembers().OfType<IFieldSymbol>().Where(IsForReceiver))
            if (!sent.Contains(field.Name))
                Report(field, $"{type.Name}.{FieldsMethod} doesn't send {field.Name}. If this is intended, mark it as [NonSerialized].");

        bool IsA(string baseClass) => type.IsA(context.Compilation.GetTypeByMetadataName($"Common.{baseClass}"));
        void Report(ISymbol at, string message) => context.ReportDiagnostic(Diagnostic.Create(Rule.Record, at.Locations[0], message));
    }

    /// <summary>
    /// Private, static and constant fields are exempt, as are those marked [NonSerialized].
    /// </summary>
    static bool IsForReceiver(IFieldSymbol field) =>
        field is { DeclaredAccessibility: Accessibility.Public, IsStatic: false, IsConst: false }
        && !IsMarked(field, nameof(NonSerializedAttribute));

    static bool IsMarked(ISymbol symbol, string attribute) => symbol.GetAttributes().Any(mark => mark.AttributeClass?.Name == attribute);
}
