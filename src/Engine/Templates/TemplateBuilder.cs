using System.Collections;
using System.Numerics;
using System.Reflection;
using Base;

namespace Engine;

/// <summary>Builds the objects of a template from what is written. Every problem is noted with file and line; the rest is built.</summary>
/// <param name="thorough">Whether to look also for mistakes that cost time to find, and that the game can live with.</param>
sealed class TemplateBuilder(List<TemplateException> problems, bool thorough = false)
{
    /// <summary>What an object can say of itself.</summary>
    public static readonly string[] ObjectAttributes =
    [
        "left", "right", "top", "bottom", "width", "height", "x", "y", "pivot",
        "pos", "rot", "scale", "layer", "tag", "active", "from", "name", "remove",
    ];

    readonly List<(SceneObject Obj, object On, Setting Setting, TemplateNode.Attribute Attribute)> references = [];
    readonly List<(Component Component, TemplateNode.ComponentNode Part)> components = [];

    public SceneObject Build(TemplateNode node, string origin)
    {
        var root = SceneObject.CreateTemplate(node.Name);
        Fill(root, node);
        foreach (var o in root.DescendantsAndSelf()) o.TemplatePath = origin;
        foreach (var (obj, on, setting, attribute) in references)
            Try(attribute, () => setting.Set(on, Resolve(obj, setting.Type, attribute)));
        foreach (var (component, part) in components) FillRequired(component, part);
        return root;
    }

    void Try(TemplateNode.Attribute attribute, Action step)
    {
        try { step(); }
        catch (TemplateException problem) { problems.Add(problem); }
        catch (Exception error)
        {
            var reason = error is TargetInvocationException { InnerException: { } inner } ? inner : error;
            problems.Add(attribute.Error($"{attribute.Name}: {reason.Message}"));
        }
    }

    // ---- objects

    void Fill(SceneObject obj, TemplateNode node)
    {
        // What lies on an interface element is one, too, unless it is placed in space.
        var isInSpace = node.Attributes.Exists(a => a.Name == "pos");
        if (obj.Parent?.Area != null && !isInSpace) obj.Area ??= new Area(obj);
        // What a model brings stands on the layer of its object.
        if (node.Attributes.Find(a => a.Name == "layer") is { Value.Length: > 0 } layer) obj.Layer = layer.Value;
        foreach (var part in node.Components) AddComponent(obj, part);
        PlaceObject(obj, node);
        // The name of a child can stand for any of the objects that a model has brought.
        var hasNodes = obj.Components.Any(c => c is INodeSource);
        foreach (var child in node.Children)
        {
            var ofModel = hasNodes ? obj.Find(child.Name) : null;
            Fill(ofModel ?? new SceneObject(child.Name, obj), child);
        }
    }

    void AddComponent(SceneObject obj, TemplateNode.ComponentNode part)
    {
        if (ComponentCatalogue.Find(part.ClassName) is not { } type)
        {
            problems.Add(part.Error(ComponentCatalogue.DescribeUnknown(part.ClassName)));
            return;
        }
        var component = (Component)Activator.CreateInstance(type)!;
        obj.AddDeferred(component);
        components.Add((component, part));
        // Properties come last: what they accept may depend on fields, as a value on its limits.
        foreach (var attribute in part.Attributes.OrderBy(a => Settings.Find(type, a.Name) is { IsProperty: true }))
            if (attribute.Name == "enabled") Try(attribute, () => component.Enabled = Values.Parse<bool>(attribute.Value));
            else Write(obj, component, attribute);
        foreach (var (list, up) in part.Records) WriteRecords(obj, component, list, up);
        if (component is INodeSource source) Try(new("nodes", "", part.File, part.Line, 0), source.AddNodes);
    }

    void PlaceObject(SceneObject obj, TemplateNode node)
    {
        float? left = null, right = null, top = null, bottom = null, width = null, height = null;
        float x = 0, y = 0;
        var isArea = obj.Area != null;
        Vector2? pivot = null;
        foreach (var attribute in node.Attributes)
            Try(attribute, () =>
            {
                var text = attribute.Value;
                // An empty value takes back what the template says that this one starts from.
                if (text == "") return;
                switch (attribute.Name)
                {
                    case "left": left = Values.Parse<float>(text); break;
                    case "right": right = Values.Parse<float>(text); break;
                    case "top": top = Values.Parse<float>(text); break;
                    case "bottom": bottom = Values.Parse<float>(text); break;
                    case "width": width = Values.Parse<float>(text); break;
                    case "height": height = Values.Parse<float>(text); break;
                    case "x": x = Values.Parse<float>(text); break;
                    case "y": y = Values.Parse<float>(text); break;
                    case "pivot": pivot = Values.Parse<Vector2>(text); break;
                    case "pos": obj.LocalPosition = Values.Parse<Vector3>(text); return;
                    case "rot": obj.LocalAngles = Values.Parse<Vector3>(text); return;
                    case "scale": obj.LocalScale = Values.Parse<Vector3>(text); return;
                    case "layer": obj.Layer = text; return;
                    case "tag": obj.Tag = text; return;
                    case "active": obj.Active = Values.Parse<bool>(text); return;
                    default:
                        var known = ObjectAttributes.Concat(node.Shorts.Select(s => s.Name));
                        throw attribute.Error($"An object has no {attribute.Name}.{Spelling.Hint(attribute.Name, known)}");
                }
                isArea = true;
            });
        if (!isArea) return;
        var area = obj.Area ??= new Area(obj);
        if (pivot is { } point) area.Pivot = point;
        var (minX, maxX, sizeX, atX) = ResolveAxis(left, right, width, x, area.Pivot.X);
        var (minY, maxY, sizeY, atY) = ResolveAxis(bottom, top, height, y, area.Pivot.Y);
        area.AnchorMin = new(minX, minY);
        area.AnchorMax = new(maxX, maxY);
        area.SizeDelta = new(sizeX, sizeY);
        area.AnchoredPosition = new(atX, atY);
    }

    /// <summary>Works out one direction: anchors, size beyond them and place, from the distances to the low and the high edge.</summary>
    static (float Min, float Max, float Size, float At) ResolveAxis(float? low, float? high, float? size, float shift, float pivot)
    {
        var own = size ?? 0;
        return (low, high) switch
        {
            ({ } l, { } h) => (0, 1, -l - h, l * (1 - pivot) - h * pivot + shift),
            ({ } l, null) => (0, 0, own, l + own * pivot + shift),
            (null, { } h) => (1, 1, own, -h - own * (1 - pivot) + shift),
            // An element without a size of its own is as large as what holds it.
            (null, null) when size == null => (0, 1, 0, shift),
            (null, null) => (0.5f, 0.5f, own, shift),
        };
    }

    // ---- components

    void Write(SceneObject? obj, object on, TemplateNode.Attribute attribute) => Try(attribute, () =>
    {
        var setting = SettingOf(on, attribute);
        if (obj != null && Settings.IsReference(setting.ItemType))
        {
            references.Add((obj, on, setting, attribute));
            return;
        }
        var value = ReadValue(setting.Type, attribute);
        setting.Set(on, value);
        if (thorough && setting.Names is { } names) CheckNames(names, value, attribute);
    });

    static Setting SettingOf(object on, TemplateNode.Attribute attribute) =>
        Settings.Find(on.GetType(), attribute.Name) ?? throw attribute.Error(Settings.DescribeUnknown(on.GetType(), attribute.Name));

    void CheckNames(NameReferenceAttribute names, object? value, TemplateNode.Attribute attribute)
    {
        var named = value is IEnumerable list and not string ? list.Cast<object?>() : [value];
        foreach (var name in named)
        {
            if (name is null or "" or <= 0) continue;
            if (names.Problem(name) is { } problem) problems.Add(attribute.Error(problem));
        }
    }

    static object? ReadValue(Type type, TemplateNode.Attribute attribute)
    {
        if (Settings.ElementOf(type) is { } element)
            return MakeList(type, element, attribute.Items().Select(item => ReadValue(element, item)));
        if (ResourceLoader.Of(type) is not { } load) return Values.Parse(type, attribute.Value);
        return load(attribute.Value) ?? throw attribute.Error($"There is no {type.Name} {attribute.Value}.");
    }

    /// <summary>Sets a field to the record, or the list of them, that is written as an element of its name.</summary>
    void WriteRecords(SceneObject? obj, object on, Markup records, int up)
    {
        var field = new TemplateNode.Attribute(records.Name, "", records.File, records.Line, up);
        Try(field, () =>
        {
            var setting = SettingOf(on, field);
            setting.Set(on, ReadRecords(obj, setting.Type, records, up));
        });
    }

    object ReadRecords(SceneObject? obj, Type type, Markup records, int up)
    {
        var element = Settings.ElementOf(type) ?? type;
        // Anything else would be shared by all copies of the template.
        if (!Settings.IsRecord(element))
            throw records.Error($"{records.Name} can't be written: {element.Name} is no record and has no Clone.");
        if (element == type) return ReadRecord(obj, type, records, up);
        return MakeList(type, element, records.Children.Select(item => ReadRecord(obj, element, item, up)));
    }

    /// <param name="obj">The object that references start from; none where a record can hold no references.</param>
    public object ReadRecord(SceneObject? obj, Type type, Markup markup, int up)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var (name, value) in markup.Attributes)
            Write(obj, record, new TemplateNode.Attribute(name, value, markup.File, markup.Line, up));
        foreach (var inner in markup.Children) WriteRecords(obj, record, inner, up);
        return record;
    }

    static object MakeList(Type type, Type element, IEnumerable<object?> items)
    {
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        foreach (var item in items) list.Add(item);
        if (!type.IsArray) return list;
        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    // ---- references

    object? Resolve(SceneObject obj, Type type, TemplateNode.Attribute attribute)
    {
        if (Settings.ElementOf(type) is { } element)
            return MakeList(type, element, attribute.Items().Select(item => Resolve(obj, element, item)));

        var name = attribute.Value;
        if (name == "") return null;
        if (name == ".") return As(obj, type) ?? throw attribute.Error($"The object itself has no {type.Name}.");
        if (name[0] != '@') return FindNear(obj, type, attribute);
        var template = Templates.Find(name[1..]) ?? throw attribute.Error($"There is no template {name[1..]}.");
        return As(template, type) ?? throw attribute.Error($"The template {name[1..]} has no {type.Name}.");
    }

    /// <summary>Looks a name up, the nearest level first, and outwards only as far as the template goes that wrote it.</summary>
    object FindNear(SceneObject obj, Type type, TemplateNode.Attribute attribute)
    {
        var name = attribute.Value;
        var outermost = obj;
        for (var up = attribute.Up; up > 0 && outermost.Parent != null; up--) outermost = outermost.Parent;

        var isThere = false;
        for (var from = obj; from != outermost.Parent; from = from.Parent!)
            foreach (var candidate in BreadthFirst(from).Where(o => o.PathEndsWith(name)))
            {
                isThere = true;
                if (As(candidate, type) is not { } found) continue;
                if (thorough && candidate == obj) CheckAmbiguousName(obj, type, attribute);
                return found;
            }
        if (isThere) throw attribute.Error($"{name} has no {type.Name}.");
        throw attribute.Error($"There is no object {name}.{Spelling.Hint(name, outermost.DescendantsAndSelf().Select(o => o.Name))}");
    }

    /// <summary>Whoever names an object in itself may well have meant one below it.</summary>
    void CheckAmbiguousName(SceneObject obj, Type type, TemplateNode.Attribute attribute)
    {
        var name = attribute.Value;
        var below = BreadthFirst(obj).Skip(1).FirstOrDefault(o => o.PathEndsWith(name) && As(o, type) != null);
        if (below == null) return;
        problems.Add(attribute.Error(
            $"{attribute.Name}: {name} is the object itself, though {below.Parent!.Name}/{name} has the name too. "
            + "Write \".\" or give the other one another name."));
    }

    static object? As(SceneObject obj, Type type) => type == typeof(SceneObject) ? obj : obj.Get(type);

    /// <summary>An object and all below it, level by level.</summary>
    static IEnumerable<SceneObject> BreadthFirst(SceneObject root)
    {
        var queue = new Queue<SceneObject>([root]);
        while (queue.TryDequeue(out var o))
        {
            yield return o;
            foreach (var child in o.Children) queue.Enqueue(child);
        }
    }

    /// <summary>
    /// A required reference that nobody set takes the one of its type: on the object, else the nearest above, else the only one
    /// below. A required list takes all below.
    /// </summary>
    void FillRequired(Component component, TemplateNode.ComponentNode part)
    {
        foreach (var setting in Settings.Of(component.GetType()))
        {
            var type = setting.ItemType;
            if (!Settings.IsReference(type) || setting.Get(component) != null || !setting.IsRequired) continue;
            var isList = type != setting.Type;
            var found = isList ? MakeList(setting.Type, type, AllBelow(component.Obj, type)) : OnlyOne(component, type);
            if (found != null) setting.Set(component, found);
            else problems.Add(part.Error($"{component.GetType().Name} needs {setting.Name}, a {type.Name}, and none was found."));
        }
    }

    static IEnumerable<Component> AllBelow(SceneObject obj, Type type) =>
        BreadthFirst(obj).SelectMany(o => o.Components).Where(type.IsInstanceOfType);

    static Component? OnlyOne(Component component, Type type)
    {
        for (var o = component.Obj; o != null; o = o.Parent)
            if (o.Components.FirstOrDefault(c => c != component && type.IsInstanceOfType(c)) is { } above) return above;
        // On the object itself there is none, or it would have been found.
        var below = AllBelow(component.Obj, type).Where(c => c != component).Take(2).ToArray();
        return below.Length == 1 ? below[0] : null;
    }
}
