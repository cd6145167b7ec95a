using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Loads resources whose type is only known at run time.</summary>
static class ResourceLoader
{
    static readonly ConcurrentDictionary<Type, Func<string, object?>?> loaders = new();

    /// <summary>Returns the function that loads resources of a type, or null if the type isn't a resource.</summary>
    public static Func<string, object?>? GetLoader(Type type) => loaders.GetOrAdd(type, CreateLoader);

    static Func<string, object?>? CreateLoader(Type type)
    {
        if (!type.GetInterfaces().Any(i => IsResource(i, type))) return null;
        var find = typeof(Resources).GetMethod(nameof(Resources.Find), BindingFlags.Public | BindingFlags.Static)!;
        return find.MakeGenericMethod(type).CreateDelegate<Func<string, object?>>();
    }

    static bool IsResource(Type i, Type resource) =>
        i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IResource<>) && i.GetGenericArguments()[0] == resource;
}
