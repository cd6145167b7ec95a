using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Loads resources whose kind is known only when the program runs.</summary>
static class ResourceLoader
{
    static readonly ConcurrentDictionary<Type, Func<string, object?>?> loaders = new();

    /// <summary>The loader of a type's resources; none for a type that is no resource.</summary>
    public static Func<string, object?>? Of(Type type) => loaders.GetOrAdd(type, static t =>
        t.GetInterfaces().Any(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IResource<>) && i.GetGenericArguments()[0] == t)
            ? typeof(Resources).GetMethod(nameof(Resources.Find), BindingFlags.Public | BindingFlags.Static)!
                .MakeGenericMethod(t).CreateDelegate<Func<string, object?>>()
            : null);
}
