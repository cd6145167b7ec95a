using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Sets where the components of a class stand among all others when they are started; 0 without it, lower ones first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StartOrderAttribute(int order) : Attribute { public int Order => order; }

/// <summary>Sets where the components of a class stand among all others in the late update; 0 without it, lower ones first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LateOrderAttribute(int order) : Attribute { public int Order => order; }

/// <summary>What the engine knows of a component class: which callbacks it overrides, its place in the order, its messages.</summary>
sealed class ComponentClass
{
    static readonly ConcurrentDictionary<Type, ComponentClass> classes = new();

    readonly Type type;
    readonly ConcurrentDictionary<string, MethodInfo?> messages = new();

    public readonly bool HasEachFrame, HasLateFrame, HasAnimate;
    public readonly int StartOrder, LateOrder;

    ComponentClass(Type type)
    {
        this.type = type;
        HasEachFrame = Overrides(nameof(Component.EachFrame));
        HasLateFrame = Overrides(nameof(Component.LateFrame));
        HasAnimate = Overrides(nameof(Component.Animate));
        StartOrder = type.GetCustomAttribute<StartOrderAttribute>()?.Order ?? 0;
        LateOrder = type.GetCustomAttribute<LateOrderAttribute>()?.Order ?? 0;
    }

    public static ComponentClass Of(Type type) => classes.GetOrAdd(type, static t => new ComponentClass(t));

    const BindingFlags Any = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;

    bool Overrides(string callback) => type.GetMethod(callback, Any, [])!.DeclaringType != typeof(Component);

    /// <summary>The method that takes a named message, with one parameter or none.</summary>
    public MethodInfo? Message(string name) => messages.GetOrAdd(name, n =>
    {
        for (var t = type; t != typeof(Component) && t != null; t = t.BaseType)
        {
            var method = t.GetMethods(Any | BindingFlags.DeclaredOnly).FirstOrDefault(m => m.Name == n && m.GetParameters().Length <= 1);
            if (method != null) return method;
        }
        return null;
    });
}
