using System.Reflection;

namespace Engine;

/// <summary>All component classes by their names, which are unique.</summary>
public static class ComponentCatalogue
{
    static readonly Dictionary<string, Type> classes = [];

    static ComponentCatalogue() => Add(typeof(ComponentCatalogue).Assembly);

    public static IEnumerable<Type> All => classes.Values;

    /// <summary>Adds the component classes of an assembly; the game does so once at its start.</summary>
    public static void Add(Assembly assembly)
    {
        StateHook.Add(assembly);
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsNested || !typeof(Component).IsAssignableFrom(type)) continue;
            if (!classes.TryAdd(type.Name, type) && classes[type.Name] != type)
                throw new InvalidOperationException($"Two components are named {type.Name}: {classes[type.Name].FullName} and {type.FullName}.");
        }
    }

    public static Type? Find(string name) => classes.GetValueOrDefault(name);

    /// <summary>The name that was probably meant.</summary>
    internal static string Hint(string wrong, IEnumerable<string> names)
    {
        var best = names.Select(name => (Name: name, Distance: Distance(wrong.ToLowerInvariant(), name.ToLowerInvariant())))
            .OrderBy(x => x.Distance).FirstOrDefault();
        return best.Name != null && best.Distance <= Math.Max(2, wrong.Length / 3) ? $" Did you mean {best.Name}?" : "";
    }

    static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var cost = Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (a[i - 1] == b[j - 1] ? 0 : 1));
                diagonal = row[j];
                row[j] = cost;
            }
        }
        return row[b.Length];
    }
}
