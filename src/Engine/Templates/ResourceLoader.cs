using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Loads resources whose kind is known only when the program runs.</summary>
static class ResourceLoader
{
    static readonly ConcurrentDictionary<Type, Func<string, object?>?> loaders = new();

    /// <summary>The loader of a type's resources; none for a type that is no resource.</summary>
    public static Func<string, object?>? Of(Type type) => loaders.GetOrAdd(type, Make);

    static Func<string, object?>? Make(Type type)
    {
        if (!type.GetInterfaces().Any(kind => IsResource(kind, type))) return null;
        var find = typeof(Resources).GetMethod(nameof(Resources.Find), BindingFlags.Public | BindingFlags.Static)!;
        return find.MakeGenericMethod(type).CreateDelegate<Func<string, object?>>();
    }

    static bool IsResource(Type kind, Type of) =>
        kind.IsGenericType && kind.GetGenericTypeDefinition() == typeof(IResource<>) && kind.GetGenericArguments()[0] == of;
}
