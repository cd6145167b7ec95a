/*
 * Reports each type marked with MessageHandlerAttribute unless it or a base class declares a
 * public OnMessage whose single parameter has a type named NetMessage.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>Checks that classes that handle messages from the server have the method that the network calls.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class MessageHandlerAnalyzer : DiagnosticAnalyzer
{
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule.MessageHandler];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.NamedType);
    }

    static void Check(SymbolAnalysisContext context)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        // GetAttributes returns what is written on the type itself, so a class that merely derives
        // from a marked one is not checked.
        if (!type.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "MessageHandlerAttribute")) return;
        // GetMembers doesn't return inherited members, so the base classes have to be searched as
        // well.
        var methods = type.WithBases().SelectMany(owner => owner.GetMembers("OnMessage")).OfType<IMethodSymbol>()
            .Where(method => method is { DeclaredAccessibility: Accessibility.Public, Parameters.Length: 1 });
        // One fitting overload is enough; others with the same name do no harm.
        if (methods.Any(method => method.Parameters[0].Type.Name == "NetMessage")) return;
        context.ReportDiagnostic(Diagnostic.Create(Rule.MessageHandler, type.Locations[0],
            $"{type.Name} needs a method public void OnMessage(NetMessage message), or a base class that has it."));
    }
}
