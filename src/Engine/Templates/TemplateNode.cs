using Base;

namespace Engine;

/// <summary>
/// An object of a template as written, merged with the templates that it is based on. Names haven't been looked up yet.
/// </summary>
sealed class TemplateNode
{
    /// <summary>An attribute and where it was written.</summary>
    /// <param name="Up">
    /// Number of levels from this object up to the root of the template that contains the attribute. References are looked up below that
    /// root only.
    /// </param>
    public readonly record struct Attribute(string Name, string Value, string File, int Line, int Up)
    {
        /// <summary>Splits a list into a separate attribute for each item.</summary>
        public IEnumerable<Attribute> SplitItems()
        {
            var list = this;
            return Values.SplitItems(Value).Select(item => list with { Value = item });
        }

        public TemplateException Error(string problem) => new(File, Line, problem);
    }

    /// <summary>A component as written in the template.</summary>
    public sealed class ComponentNode(string className, string file, int line)
    {
        public readonly string ClassName = className, File = file;
        public readonly int Line = line;
        public List<Attribute> Attributes = [];

        /// <summary>Records and lists of records, each with its element and the number of levels up to the root of its template.</summary>
        public List<(Markup Markup, int Up)> Records = [];

        public TemplateException Error(string problem) => new(File, Line, problem);

        public ComponentNode Copy() => new(ClassName, File, Line) { Attributes = [.. Attributes], Records = [.. Records] };
    }

    /// <summary>
    /// A short name for a field of a component further below: <c>&lt;Short name="words" sets="Label/MultiLanguageText.myKey"/></c>.
    /// </summary>
    public sealed record ShortName(string Name, string[] Path, Type Component, Setting Setting);

    public required string Name;
    public required string File;
    public required int Line;
    public List<Attribute> Attributes = [];
    public List<ComponentNode> Components = [];
    public List<TemplateNode> Children = [];

    /// <summary>Short names that can be used as attributes wherever this template is used.</summary>
    public List<ShortName> ShortNames = [];

    /// <summary>Whether a component, such as a model, will create objects below this one.</summary>
    bool HasNodes => Components.Exists(part => typeof(INodeSource).IsAssignableFrom(ComponentCatalogue.Find(part.ClassName)));

    TemplateNode Copy() => new()
    {
        Name = Name, File = File, Line = Line, Attributes = [.. Attributes],
        Components = [.. Components.Select(part => part.Copy())],
        Children = [.. Children.Select(child => child.Copy())], ShortNames = [.. ShortNames],
    };

    /// <summary>Reads an object and merges it with the template that it is based on.</summary>
    /// <param name="baseOf">Returns the merged root of another template.</param>
    public static TemplateNode From(Markup markup, string name, Func<Markup, string, TemplateNode> baseOf) =>
        Merge(null, markup, name, 0, baseOf);

    static TemplateNode Merge(TemplateNode? old, Markup markup, string name, int up, Func<Markup, string, TemplateNode> baseOf)
    {
        // An element with its own "from" replaces an existing object of that name. Without it, the existing object is changed.
        var start = markup["from"] is { } from ? baseOf(markup, from).Copy() : old;
        var node = start ?? new TemplateNode { Name = name, File = markup.File, Line = markup.Line };
        node.Name = name;
        foreach (var (attribute, value) in markup.Attributes)
            if (attribute is "name" or "from" or "remove") continue;
            else if (node.ShortNames.Find(s => s.Name == attribute) is { } shortName) ApplyShort(node, shortName, markup, value, up);
            else Set(node.Attributes, new Attribute(attribute, value, markup.File, markup.Line, up));

        var componentCounts = new Dictionary<string, int>();
        foreach (var element in markup.Children)
            if (element.Name == "Object") MergeChild(node, element, up, baseOf);
            else if (element.Name != "Short") MergeComponent(node, element, up, componentCounts);
        foreach (var element in markup.Children)
            if (element.Name == "Short") node.ShortNames.Add(ReadShort(node, element));
        return node;
    }

    static ShortName ReadShort(TemplateNode node, Markup element)
    {
        var (name, sets) = (element["name"] ?? "", element["sets"] ?? "");
        var path = sets.Split('/');
        if (path[^1].Split('.') is not [var className, var field])
            throw element.Error($"A short name must set a field, such as Label/Text.size, not \"{sets}\".");
        if (name == "") throw element.Error("A short name can't be empty.");
        if (TemplateBuilder.ObjectAttributes.Contains(name) || node.ShortNames.Exists(existing => existing.Name == name))
            throw element.Error($"The short name \"{name}\" is already in use.");
        var type = ComponentCatalogue.Find(className) ?? throw element.Error(ComponentCatalogue.DescribeUnknown(className));
        var setting = Settings.Find(type, field) ?? throw element.Error(Settings.DescribeUnknown(type, field));
        var shortName = new ShortName(name, path[..^1], type, setting);
        FindBelow(node, shortName.Path, element);
        return shortName;
    }

    /// <summary>Sets the field that a short name refers to. If the component is missing, it is added.</summary>
    static void ApplyShort(TemplateNode node, ShortName shortName, Markup markup, string value, int up)
    {
        var part = new Markup
        {
            Name = shortName.Component.Name, File = markup.File, Line = markup.Line, Attributes = { (shortName.Setting.Name, value) },
        };
        MergeComponent(FindBelow(node, shortName.Path, markup), part, up + shortName.Path.Length, []);
    }

    static TemplateNode FindBelow(TemplateNode node, string[] path, Markup source)
    {
        foreach (var name in path)
            node = node.Children.Find(child => child.Name == name) ?? throw source.Error(
                $"There is no object {name} below {node.Name}.{Spelling.Hint(name, node.Children.Select(child => child.Name))}");
        return node;
    }

    static void MergeChild(TemplateNode node, Markup element, int up, Func<Markup, string, TemplateNode> baseOf)
    {
        var name = element["name"] ?? Path.GetFileName(element["from"]) ?? "Object";
        // "View/Content" changes an object further below, so go down to its parent. Below a
        // model, keep the whole path, because the nodes aren't known yet.
        for (var slash = name.IndexOf('/'); slash > 0 && !node.HasNodes; slash = name.IndexOf('/'))
        {
            node = FindBelow(node, [name[..slash]], element);
            (name, up) = (name[(slash + 1)..], up + 1);
        }
        var index = element["name"] == null ? -1 : node.Children.FindIndex(child => child.Name == name);
        if (element["remove"] == "true")
        {
            if (index < 0) throw element.Error($"There is no object {name} to remove.");
            node.Children.RemoveAt(index);
            return;
        }
        var child = Merge(index < 0 ? null : node.Children[index], element, name, up + 1, baseOf);
        if (index < 0) node.Children.Add(child);
        else node.Children[index] = child;
    }

    static void MergeComponent(TemplateNode node, Markup element, int up, Dictionary<string, int> componentCounts)
    {
        ComponentNode? part = null;
        if (element["add"] != "true")
        {
            // The first, second ... component of a class changes the first, second ... component of this class in the base template.
            var skip = componentCounts.GetValueOrDefault(element.Name);
            part = node.Components.Where(p => p.ClassName == element.Name).Skip(skip).FirstOrDefault();
            componentCounts[element.Name] = skip + 1;
        }
        if (element["remove"] == "true")
        {
            if (part == null) throw element.Error($"There is no {element.Name} to remove.");
            node.Components.Remove(part);
            componentCounts[element.Name]--;
            return;
        }
        if (part == null)
        {
            part = new ComponentNode(element.Name, element.File, element.Line);
            node.Components.Add(part);
        }
        foreach (var (name, value) in element.Attributes)
            if (name is not ("add" or "remove"))
                Set(part.Attributes, new Attribute(name, value, element.File, element.Line, up));
        foreach (var list in element.Children)
        {
            part.Records.RemoveAll(old => NamesMatch(old.Markup.Name, list.Name));
            part.Records.Add((list, up));
        }
    }

    static void Set(List<Attribute> attributes, Attribute attribute)
    {
        var index = attributes.FindIndex(old => NamesMatch(old.Name, attribute.Name));
        if (index < 0) attributes.Add(attribute);
        else attributes[index] = attribute;
    }

    static bool NamesMatch(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
