using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Sets the order in which components are started and updated each frame: lower numbers first; the default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StartOrderAttribute(int order) : Attribute { public int Order => order; }

/// <summary>Sets the order in which components get their late update: lower numbers first; the default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LateOrderAttribute(int order) : Attribute { public int Order => order; }

/// <summary>Cached reflection data of a component class: the callbacks that it overrides, its order and its message handlers.</summary>
sealed class ComponentClass
{
    static readonly ConcurrentDictionary<Type, ComponentClass> classes = new();

    readonly Type type;
    readonly ConcurrentDictionary<string, MethodInfo?> messageHandlers = new();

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

    const BindingFlags InstanceMembers = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;

    bool Overrides(string callback) => type.GetMethod(callback, InstanceMembers, [])!.DeclaringType != typeof(Component);

    /// <summary>Returns the method that has the name of a message and at most one parameter, or null.</summary>
    public MethodInfo? FindMessageHandler(string name) => messageHandlers.GetOrAdd(name, n =>
    {
        for (var t = type; t != typeof(Component) && t != null; t = t.BaseType)
        {
            var method = t.GetMethods(InstanceMembers | BindingFlags.DeclaredOnly)
                .FirstOrDefault(m => m.Name == n && m.GetParameters().Length <= 1);
            if (method != null) return method;
        }
        return null;
    });
}
