/*
 * Reports an error at a class whose name breaks the link between a skill step, its record and
 * SkillTriggerType. Initialize collects the valid names once per compilation. Check then runs for
 * each named type, skips abstract and base classes, and reports the text from FindProblem, where
 * null means no problem. Records and step classes are both matched through GetRecordName.
 */
using System.Collections.Immutable;
using Base;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// Checks that the parts of a skill step find each other by their names: the type <c>HitTwice</c>, the record <c>HitInfoTwice</c> and the
/// class <c>HitTwiceStep</c>. Records don't need a class, because skills of other servers use them too.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SkillStepAnalyzer : DiagnosticAnalyzer
{
    const string Suffix = "Step";

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule.SkillStep];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            // Without this type there are no names to compare with, so nothing is checked in such
            // a compilation.
            if (start.Compilation.GetTypeByMetadataName("Common.SkillTriggerType") is not { } types) return;
            string[] names = [.. types.GetMembers().OfType<IFieldSymbol>().Select(type => type.Name)];
            // These are plain names without namespaces. A type without a base class adds a null,
            // which matches no class.
            var baseClasses = types.ContainingNamespace.GetTypeMembers().Select(type => type.BaseType?.Name).ToImmutableHashSet();
            start.RegisterSymbolAction(symbol => Check(symbol, names, baseClasses), SymbolKind.NamedType);
        });
    }

    static void Check(SymbolAnalysisContext context, string[] types, ImmutableHashSet<string?> baseClasses)
    {
        var checkedClass = (INamedTypeSymbol)context.Symbol;
        // IsA also holds for the type itself, so without this test a base of records would be
        // reported as a record that no step uses.
        if (checkedClass.IsAbstract || baseClasses.Contains(checkedClass.Name)) return;
        if (FindProblem(context.Compilation, checkedClass, types) is not { } problem) return;
        context.ReportDiagnostic(Diagnostic.Create(Rule.SkillStep, checkedClass.Locations[0], problem));
    }

    static string? FindProblem(Compilation compilation, INamedTypeSymbol checkedClass, string[] types)
    {
        var name = checkedClass.Name;
        if (checkedClass.IsA(compilation.GetTypeByMetadataName("Common.SkillTriggerInfo")))
            return types.Any(type => GetRecordName(type) == name) ? null
                : $"No skill step uses {name}: SkillTriggerType has no matching name.{Spelling.Hint(name, types.Select(GetRecordName))}";
        if (!checkedClass.IsA(compilation.GetTypeByMetadataName("Server.SkillStep"))) return null;
        var step = name.EndsWith(Suffix, StringComparison.Ordinal) ? name.Substring(0, name.Length - Suffix.Length) : name;
        // A class without the suffix is reported even if a type has exactly its name.
        if (step == name || !types.Contains(step))
            return $"No skill can contain {name}: SkillTriggerType has no {step}.{Spelling.Hint(step, types)}";
        var record = GetRecordName(step);
        return compilation.GetTypeByMetadataName($"Common.{record}") != null ? null : $"{name} needs a record {record} with its settings.";
    }

    /// <summary>Returns the name of a type's record, by the same rule as the class SkillTriggers.</summary>
    static string GetRecordName(string type)
    {
        // The longer start must come first, because HitGridTerrain also begins with Hit. HitTwice
        // gives HitInfoTwice, HitGridTerrainTwice gives HitGridTerrainInfoTwice, and Twice gives
        // StInfoTwice.
        foreach (var start in new[] { "HitGridTerrain", "Hit" })
            if (type.StartsWith(start, StringComparison.Ordinal)) return type.Insert(start.Length, "Info");
        return "StInfo" + type;
    }
}
