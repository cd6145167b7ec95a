using System.Reflection;

namespace Engine;

/// <summary>All component classes by name. Names are unique.</summary>
public static class ComponentCatalogue
{
    static readonly Dictionary<string, Type> classes = [];

    static ComponentCatalogue() => Add(typeof(ComponentCatalogue).Assembly);

    public static IEnumerable<Type> All => classes.Values;

    /// <summary>Adds the component classes of an assembly. The game calls this once when it starts.</summary>
    public static void Add(Assembly assembly)
    {
        StateHook.Add(assembly);
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsNested || !typeof(Component).IsAssignableFrom(type)) continue;
            if (classes.TryAdd(type.Name, type) || classes[type.Name] == type) continue;
            var other = classes[type.Name];
            throw new InvalidOperationException($"Two components are named {type.Name}: {other.FullName} and {type.FullName}.");
        }
    }

    public static Type? Find(string name) => classes.GetValueOrDefault(name);

    /// <summary>Returns the error message for an unknown component name, with a similar name as a hint.</summary>
    internal static string DescribeUnknown(string name) => $"There is no component {name}.{Base.Spelling.Hint(name, classes.Keys)}";
}
