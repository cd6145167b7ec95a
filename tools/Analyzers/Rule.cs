using Microsoft.CodeAnalysis;

namespace Analyzers;

/// <summary>The rules of all analyzers. Each reports an error, because the program would only notice the mistake while it runs.</summary>
static class Rule
{
    public static readonly DiagnosticDescriptor
        EventHandler = Create("TX001", "Listen needs an existing event and a matching handler"),
        MessageReceiver = Create("TX002", "Methods that receive messages need the message's name and argument"),
        MessageHandler = Create("TX003", "Classes with [MessageHandler] need a method OnMessage"),
        SkillStep = Create("TX004", "Skill steps need a type and a record"),
        Record = Create("TX005", "Records need an id, and must send their fields");

    static DiagnosticDescriptor Create(string id, string title) =>
        new(id, title, "{0}", "Names", DiagnosticSeverity.Error, isEnabledByDefault: true);
}
