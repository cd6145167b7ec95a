/*
 * Compares the methods of components with the messages that the code sends by name. Search
 * registers callbacks that collect three things while the compilation is analyzed: candidate
 * methods, sent messages, and methods that are called or referenced directly. Report runs when the
 * compilation ends, because a method may be seen long before the call that sends its message.
 * FindProblem then decides for each candidate.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using Base;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

/// <summary>
/// Checks the methods that <c>SceneObject.Send("OnOpen")</c> calls by their name. A misspelt method would never be called, and one with the
/// wrong parameters would fail when the message arrives.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class MessageAnalyzer : DiagnosticAnalyzer
{
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule.MessageReceiver];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            // Creates a new Search for each compilation, so results of different compilations
            // don't mix. Without the component class there is nothing to check.
            if (start.Compilation.GetTypeByMetadataName("Engine.Component") is { } component) new Search(component).Register(start);
        });
    }

    sealed class Search(INamedTypeSymbol component)
    {
        /// <summary>The types of the argument with which each message is sent; null if it is sent without one.</summary>
        readonly ConcurrentDictionary<string, ITypeSymbol?> messages = new();
        readonly ConcurrentBag<IMethodSymbol> methods = [];
        /// <summary>
        /// Serves as a set, whose values have no meaning. The collections are concurrent because
        /// the callbacks can run at the same time.
        /// </summary>
        readonly ConcurrentDictionary<ISymbol, bool> usedMethods = new(SymbolEqualityComparer.Default);

        public void Register(CompilationStartAnalysisContext context)
        {
            context.RegisterSymbolAction(symbol => AddMethod((IMethodSymbol)symbol.Symbol), SymbolKind.Method);
            context.RegisterOperationAction(operation => AddCall((IInvocationOperation)operation.Operation), OperationKind.Invocation);
            context.RegisterOperationAction(
                operation => usedMethods[((IMethodReferenceOperation)operation.Operation).Method.OriginalDefinition] = true,
                OperationKind.MethodReference);
            context.RegisterCompilationEndAction(Report);
        }

        void AddMethod(IMethodSymbol method)
        {
            // An override or an implementation of an interface has its signature fixed elsewhere
            // and can be called through that declaration, so it is no candidate.
            if (method is not { MethodKind: MethodKind.Ordinary, IsStatic: false, IsOverride: false }) return;
            if (method.ContainingType.IsA(component) && !method.ImplementsInterface()) methods.Add(method);
        }

        void AddCall(IInvocationOperation call)
        {
            // Has to come before the returns below, since every call counts as a use. The original
            // definition makes a call on a constructed generic type count for the method as
            // declared.
            usedMethods[call.TargetMethod.OriginalDefinition] = true;
            if (call.TargetMethod is not { Name: "Send", ContainingType.Name: "SceneObject" }) return;
            // A name that isn't constant can't be matched with a method.
            if (call.FindArgument("message")?.ConstantValue.Value is not string name) return;
            var argument = call.FindArgument("argument")!.WithoutConversions();
            // A constant null as the argument is stored as null and means that the message is sent
            // without one.
            messages[name] = argument.ConstantValue is { HasValue: true, Value: null } ? null : argument.Type;
        }

        void Report(CompilationAnalysisContext context)
        {
            foreach (var method in methods)
                if (FindProblem(context.Compilation, method) is { } problem)
                    context.ReportDiagnostic(Diagnostic.Create(Rule.MessageReceiver, method.Locations[0], problem));
        }

        string? FindProblem(Compilation compilation, IMethodSymbol method)
        {
            // A method that code uses directly has a purpose besides messages, so neither its
            // parameters nor its name are questioned.
            if (usedMethods.ContainsKey(method)) return null;
            if (messages.TryGetValue(method.Name, out var argument))
            {
                // A method without parameters fits every message. One with a single parameter fits
                // if the argument can be passed to it, which is never so for a message without an
                // argument.
                if (method.Parameters.IsEmpty || method.Parameters.Length == 1 && CanTake(method.Parameters[0].Type)) return null;
                var expected = argument == null ? "no parameters" : $"one parameter of the type {argument.ToDisplayString()}, or none";
                return $"{method.Name} is called with SceneObject.Send, so it needs {expected}.";
            }
            if (!method.Name.StartsWith("On", StringComparison.Ordinal)) return null;
            // Only names that start with "On" get here. An unknown one is reported if it resembles
            // a message that is sent; without a hint it stays unreported.
            var hint = Spelling.Hint(method.Name, messages.Keys);
            return hint == "" ? null : $"Nothing calls {method.Name}.{hint}";

            bool CanTake(ITypeSymbol parameter) => argument != null && compilation.CanPass(argument, parameter, boxed: true);
        }
    }
}
