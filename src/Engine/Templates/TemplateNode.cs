using Base;

namespace Engine;

/// <summary>
/// An object of a template as written, after all that it starts from has been merged in. Pure data: nothing has been looked up yet.
/// </summary>
sealed class TemplateNode
{
    /// <summary>An attribute, with the place it was written at.</summary>
    /// <param name="Up">How many levels above this object the template begins that wrote the attribute: references are looked up below there.</param>
    public readonly record struct Attribute(string Name, string Value, string File, int Line, int Up)
    {
        public TemplateException Error(string problem) => new(File, Line, problem);
    }

    /// <summary>A component as written.</summary>
    public sealed class Part(string className, string file, int line)
    {
        public readonly string ClassName = className, File = file;
        public readonly int Line = line;
        public List<Attribute> Attributes = [];

        /// <summary>Lists of records, each with its element and how far up its template begins.</summary>
        public List<(Markup Markup, int Up)> Elements = [];

        public Part Copy() => new(ClassName, File, Line) { Attributes = [.. Attributes], Elements = [.. Elements] };
    }

    public required string Name;
    public required string File;
    public required int Line;
    public List<Attribute> Attributes = [];
    public List<Part> Parts = [];
    public List<TemplateNode> Children = [];

    TemplateNode Copy() => new()
    {
        Name = Name, File = File, Line = Line, Attributes = [.. Attributes],
        Parts = [.. Parts.Select(part => part.Copy())],
        Children = [.. Children.Select(child => child.Copy())],
    };

    /// <summary>Reads an object and merges what it starts from.</summary>
    /// <param name="baseOf">Gives the merged root of another template.</param>
    public static TemplateNode From(Markup markup, string name, Func<Markup, string, TemplateNode> baseOf) => Merge(null, markup, name, 0, baseOf);

    static TemplateNode Merge(TemplateNode? old, Markup markup, string name, int up, Func<Markup, string, TemplateNode> baseOf)
    {
        // Whoever names a template to start from begins anew; else the object of that name is changed.
        var node = markup["from"] is { } from ? baseOf(markup, from).Copy() : old ?? new TemplateNode { Name = name, File = markup.File, Line = markup.Line };
        node.Name = name;
        foreach (var (attribute, value) in markup.Attributes)
            if (attribute is not ("name" or "from" or "remove"))
                Set(node.Attributes, new Attribute(attribute, value, markup.File, markup.Line, up));

        var seen = new Dictionary<string, int>();
        foreach (var element in markup.Children)
            if (element.Name == "Object") MergeChild(node, element, up, baseOf);
            else MergePart(node, element, up, seen);
        return node;
    }

    static void MergeChild(TemplateNode node, Markup element, int up, Func<Markup, string, TemplateNode> baseOf)
    {
        var name = element["name"] ?? (element["from"] is { } from ? from[(from.LastIndexOf('/') + 1)..] : "Object");
        // "View/Content" changes an object further below. The nodes of a model are not known yet.
        while (name.IndexOf('/') is var slash and > 0 && !node.Parts.Exists(part => typeof(INodeSource).IsAssignableFrom(ComponentCatalogue.Find(part.ClassName))))
        {
            node = node.Children.Find(child => child.Name == name[..slash]) ?? throw new TemplateException(element.File, element.Line,
                $"There is no object {name[..slash]} below {node.Name}.{Spelling.Hint(name[..slash], node.Children.Select(child => child.Name))}");
            (name, up) = (name[(slash + 1)..], up + 1);
        }
        var at = element["name"] == null ? -1 : node.Children.FindIndex(child => child.Name == name);
        if (element["remove"] == "true")
        {
            if (at < 0) throw new TemplateException(element.File, element.Line, $"There is no object {name} to remove.");
            node.Children.RemoveAt(at);
            return;
        }
        var child = Merge(at < 0 ? null : node.Children[at], element, name, up + 1, baseOf);
        if (at < 0) node.Children.Add(child);
        else node.Children[at] = child;
    }

    static void MergePart(TemplateNode node, Markup element, int up, Dictionary<string, int> seen)
    {
        Part? part = null;
        if (element["add"] != "true")
        {
            // The first, second ... component of a class changes the base's first, second ...
            var skip = seen.GetValueOrDefault(element.Name);
            part = node.Parts.Where(p => p.ClassName == element.Name).Skip(skip).FirstOrDefault();
            seen[element.Name] = skip + 1;
        }
        if (element["remove"] == "true")
        {
            if (part == null) throw new TemplateException(element.File, element.Line, $"There is no {element.Name} to remove.");
            node.Parts.Remove(part);
            seen[element.Name]--;
            return;
        }
        if (part == null) node.Parts.Add(part = new Part(element.Name, element.File, element.Line));
        foreach (var (name, value) in element.Attributes)
            if (name is not ("add" or "remove"))
                Set(part.Attributes, new Attribute(name, value, element.File, element.Line, up));
        foreach (var list in element.Children)
        {
            part.Elements.RemoveAll(old => Same(old.Markup.Name, list.Name));
            part.Elements.Add((list, up));
        }
    }

    static void Set(List<Attribute> attributes, Attribute attribute)
    {
        var at = attributes.FindIndex(old => Same(old.Name, attribute.Name));
        if (at < 0) attributes.Add(attribute);
        else attributes[at] = attribute;
    }

    static bool Same(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
