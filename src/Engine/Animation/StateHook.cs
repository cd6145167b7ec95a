using System.Reflection;
using Base;

namespace Engine;

/// <summary>
/// Is told when an animator enters a state or leaves it. In the animator's file it is an element of the state, named as its
/// class; attributes set its fields. One record serves all animators.
/// </summary>
public abstract class StateHook
{
    static readonly Dictionary<string, Type> classes = [];

    /// <summary>The state begins, or begins to fade in.</summary>
    public virtual void Entered(Animator animator) { }

    /// <summary>The state has faded out.</summary>
    public virtual void Left(Animator animator) { }

    /// <param name="state">How far it was played.</param>
    public virtual void Left(Animator animator, StateInfo state) => Left(animator);

    internal static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && typeof(StateHook).IsAssignableFrom(type)) classes[type.Name] = type;
    }

    internal static StateHook Read(Markup markup)
    {
        if (!classes.TryGetValue(markup.Name, out var type))
            throw markup.Error($"A state holds no {markup.Name}.{Spelling.Hint(markup.Name, classes.Keys)}");
        var problems = new List<TemplateException>();
        var hook = (StateHook)new TemplateBuilder(problems).ReadRecord(null, type, markup, 0);
        return problems.Count == 0 ? hook : throw problems[0];
    }
}
