using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

static class SymbolExtensions
{
    /// <summary>Returns the type followed by its base classes.</summary>
    public static IEnumerable<ITypeSymbol> WithBases(this ITypeSymbol type)
    {
        for (ITypeSymbol? current = type; current != null; current = current.BaseType) yield return current;
    }

    public static bool IsA(this ITypeSymbol type, ISymbol? baseType) =>
        baseType != null && type.WithBases().Any(current => SymbolEqualityComparer.Default.Equals(current, baseType));

    /// <summary>Whether other code can call a method through an interface.</summary>
    public static bool ImplementsInterface(this IMethodSymbol method) => method.ContainingType.AllInterfaces
        .SelectMany(type => type.GetMembers(method.Name)).Select(method.ContainingType.FindImplementationForInterfaceMember)
        .Contains(method, SymbolEqualityComparer.Default);

    /// <summary>Returns the operation without the conversions around it.</summary>
    public static IOperation WithoutConversions(this IOperation operation)
    {
        while (operation is IConversionOperation conversion) operation = conversion.Operand;
        return operation;
    }

    public static IOperation? FindArgument(this IInvocationOperation call, string parameter) =>
        call.Arguments.FirstOrDefault(argument => argument.Parameter?.Name == parameter)?.Value;

    /// <summary>Whether reflection passes a value of one type to a parameter of the other without converting it.</summary>
    public static bool CanPass(this Compilation compilation, ITypeSymbol value, ITypeSymbol parameter, bool boxed = false)
    {
        var conversion = ((CSharpCompilation)compilation).ClassifyConversion(value, parameter);
        return conversion.IsIdentity || conversion.IsImplicit && (conversion.IsReference || boxed && conversion.IsBoxing);
    }
}
