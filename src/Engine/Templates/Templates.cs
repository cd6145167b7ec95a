namespace Engine;

/// <summary>
/// The templates of scene objects: XML files that are read once and copied as often as needed. The components of a template never run,
/// but code may read them.
/// </summary>
public static class Templates
{
    static readonly Dictionary<string, TemplateNode?> nodes = [];
    static readonly Dictionary<string, SceneObject?> templates = [];

    /// <param name="name">
    /// Relative to Prefabs ("UI/Button"), for scenes to Bundles ("Scene/gallery"), or complete ("Bundles/Prefabs/UI/Button").
    /// </param>
    /// <returns>Null if there is no such template or it can't be read. Problems are logged with file and line.</returns>
    public static SceneObject? Find(string name)
    {
        var path = FullName(name);
        if (templates.TryGetValue(path, out var known)) return known;
        var problems = new List<TemplateException>();
        var template = Build(path, problems, thorough: false);
        foreach (var problem in problems) Loop.Log.Error(problem.Message);
        return templates[path] = template;
    }

    /// <summary>Copies a template into the scene, below an object or as a root. Returns null if there is no such template.</summary>
    public static SceneObject? Copy(string name, SceneObject? parent = null, Action<SceneObject>? prepare = null) =>
        Find(name)?.Copy(parent, prepare);

    /// <summary>Builds a template and collects its problems.</summary>
    internal static SceneObject? Build(string path, List<TemplateException> problems, bool thorough)
    {
        try
        {
            if (LoadNode(path) is { } node) return new TemplateBuilder(problems, thorough).Build(node, path);
        }
        catch (TemplateException problem) { problems.Add(problem); }
        catch (Exception error) { problems.Add(new(path, 0, error.Message)); }
        return null;
    }

    /// <summary>Forgets all templates, so that changed files are read again.</summary>
    public static void Reset()
    {
        nodes.Clear();
        templates.Clear();
    }

    static string FullName(string name)
    {
        if (name.StartsWith("Bundles/", StringComparison.Ordinal)) return name;
        return (name.StartsWith("Scene/", StringComparison.Ordinal) ? "Bundles/" : "Bundles/Prefabs/") + name;
    }

    internal static TemplateNode? LoadNode(string path)
    {
        if (nodes.TryGetValue(path, out var known)) return known;
        // Until it has been read without mistakes, the template counts as missing. This also keeps it from being based on itself.
        nodes[path] = null;
        if (Resources.Files.Find(path) is not { } file || !file.EndsWith(".xml", StringComparison.Ordinal)) return null;
        var markup = Markup.Read(file);
        if (markup.Name != "Object") throw markup.Error($"A template must begin with Object, not {markup.Name}.");
        return nodes[path] = TemplateNode.From(markup, Path.GetFileName(path), GetBase);
    }

    /// <summary>Returns the template that an element is based on.</summary>
    static TemplateNode GetBase(Markup element, string name)
    {
        var path = FullName(name);
        if (LoadNode(path) is { } node) return node;
        if (Resources.Files.Find(path) == null) throw element.Error($"There is no template {name} to start from.");
        throw element.Error($"This object can't start from {name}, which contains errors or itself starts from this template.");
    }
}
