using System.Reflection;
using Base;

namespace Engine;

/// <summary>
/// Base class for code that runs when an animator enters or leaves a state. In the animator's file, the state contains an element named
/// after the class, whose attributes set the fields. All animators that use the file share one instance.
/// </summary>
public abstract class StateHook
{
    static readonly Dictionary<string, Type> classes = [];

    /// <summary>Called when the state starts, or starts to fade in.</summary>
    public virtual void Entered(Animator animator) { }

    /// <summary>Called when the state has ended, after it has faded out.</summary>
    public virtual void Left(Animator animator) { }

    /// <param name="state">The state that has ended, with the progress of its animation.</param>
    public virtual void Left(Animator animator, StateInfo state) => Left(animator);

    internal static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && typeof(StateHook).IsAssignableFrom(type)) classes[type.Name] = type;
    }

    internal static StateHook Read(Markup markup)
    {
        if (!classes.TryGetValue(markup.Name, out var type))
            throw markup.Error($"A state can't contain {markup.Name}.{Spelling.Hint(markup.Name, classes.Keys)}");
        var problems = new List<TemplateException>();
        var hook = (StateHook)new TemplateBuilder(problems).ReadRecord(null, type, markup, 0);
        return problems.Count == 0 ? hook : throw problems[0];
    }
}
