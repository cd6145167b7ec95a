/*
 * Reports calls of Listen whose event name or handler would not work when the program runs. Check
 * runs for each invocation, takes the type of the source and the constant event name, and looks up
 * the event's delegate with FindEvent. If there is no such event, the name is reported; otherwise
 * GetMethod finds the signature of the handler and Matches compares it with that of the event.
 * What can't be determined from the source is passed over without a report.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

/// <summary>
/// Checks the calls of <c>this.Listen(source, nameof(source.Event), Handler)</c>, which finds the event by its name. The compiler accepts
/// any name and any handler there.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ListenAnalyzer : DiagnosticAnalyzer
{
    /// <summary>Handlers without parameters fit any event with at most this many arguments.</summary>
    const int MaxIgnoredArguments = 3;

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule.EventHandler];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(Check, OperationKind.Invocation);
    }

    static void Check(OperationAnalysisContext context)
    {
        var call = (IInvocationOperation)context.Operation;
        // Compares names without the namespace, and runs first because the arguments looked up
        // below exist only on this method.
        if (call.TargetMethod is not { Name: "Listen", ContainingType.Name: "ListeningExtensions" }) return;
        // Removes the conversion to the parameter's type, which would hide the class that declares
        // the event.
        var source = call.FindArgument("source")!.WithoutConversions();
        var eventName = call.FindArgument("eventName")!;
        // With typeof(X) as the source, the events are those of X and not those of System.Type.
        var type = source is ITypeOfOperation typeOf ? typeOf.TypeOperand : source.Type;
        // The class behind a type parameter is known only when the program runs.
        if (type is null or ITypeParameterSymbol || eventName.ConstantValue.Value is not string name) return;

        var handler = call.FindArgument("handler")!;
        if (FindEvent(type, name) is not { } raised) Report(eventName, $"{type.Name} has no public event {name}.");
        else if (GetMethod(handler) is { } method && !Matches(context.Compilation, method, raised.Parameters))
            Report(handler, $"{type.Name}.{name} needs a handler that returns nothing and takes {Describe(raised.Parameters)}.");

        void Report(IOperation at, string message) =>
            context.ReportDiagnostic(Diagnostic.Create(Rule.EventHandler, at.Syntax.GetLocation(), message));
    }

    /// <summary>Returns the Invoke method of the event's delegate, or null if the type has no such event.</summary>
    static IMethodSymbol? FindEvent(ITypeSymbol type, string name) =>
        type.WithBases().Concat(type.AllInterfaces).SelectMany(owner => owner.GetMembers(name)).OfType<IEventSymbol>()
            .Where(found => found.DeclaredAccessibility == Accessibility.Public)
            .Select(found => ((INamedTypeSymbol)found.Type).DelegateInvokeMethod).FirstOrDefault();

    /// <summary>
    /// Handles a method group, a lambda and any other expression whose type is a delegate. Null
    /// means that the signature is unknown, and Check then reports nothing.
    /// </summary>
    static IMethodSymbol? GetMethod(IOperation handler) => handler.WithoutConversions() switch
    {
        IDelegateCreationOperation { Target: IMethodReferenceOperation method } => method.Method,
        IDelegateCreationOperation { Target: IAnonymousFunctionOperation lambda } => lambda.Symbol,
        { Type: INamedTypeSymbol type } => type.DelegateInvokeMethod,
        _ => null,
    };

    /// <summary>
    /// For an event with (int, string), a handler with both parameters or with none fits, but one
    /// with only the int does not. An event with four arguments needs a handler that takes all
    /// four.
    /// </summary>
    static bool Matches(Compilation compilation, IMethodSymbol handler, ImmutableArray<IParameterSymbol> arguments)
    {
        if (!handler.ReturnsVoid) return false;
        if (handler.Parameters.IsEmpty) return arguments.Length <= MaxIgnoredArguments;
        // The lengths must be compared first, because the index i would otherwise run past the
        // handler's parameters.
        return handler.Parameters.Length == arguments.Length
            && !arguments.Where((argument, i) => !compilation.CanPass(argument.Type, handler.Parameters[i].Type)).Any();
    }

    /// <summary>
    /// Must offer "or no parameters" under the same limit that Matches uses, for example "(int,
    /// string) or no parameters".
    /// </summary>
    static string Describe(ImmutableArray<IParameterSymbol> arguments)
    {
        if (arguments.IsEmpty) return "no parameters";
        var descriptions = arguments.Select(argument => argument.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat));
        var all = $"({string.Join(", ", descriptions)})";
        return arguments.Length <= MaxIgnoredArguments ? $"{all} or no parameters" : all;
    }
}
