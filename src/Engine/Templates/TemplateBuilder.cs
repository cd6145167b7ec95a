using System.Collections;
using System.Numerics;
using System.Reflection;
using Base;

namespace Engine;

/// <summary>Builds the objects of a template. Problems are collected with file and line, and everything else is still built.</summary>
/// <param name="thorough">Whether to also look for mistakes that take longer to find and don't stop the game.</param>
sealed class TemplateBuilder(List<TemplateException> problems, bool thorough = false)
{
    /// <summary>The attributes that an object can have.</summary>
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
        BuildObject(root, node);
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

    void BuildObject(SceneObject obj, TemplateNode node)
    {
        // Children of a UI element are UI elements, too, unless they have a position in space.
        var isInSpace = node.Attributes.Exists(a => a.Name == "pos");
        if (obj.Parent?.Area != null && !isInSpace) obj.Area ??= new Area(obj);
        // The layer is set first because the objects that a model creates inherit it.
        if (node.Attributes.Find(a => a.Name == "layer") is { Value.Length: > 0 } layer) obj.Layer = layer.Value;
        foreach (var part in node.Components) AddComponent(obj, part);
        PlaceObject(obj, node);
        // The name of a child can refer to any of the objects that a model has created.
        var hasNodes = obj.Components.Any(c => c is INodeSource);
        foreach (var child in node.Children)
        {
            var existing = hasNodes ? obj.Find(child.Name) : null;
            BuildObject(existing ?? new SceneObject(child.Name, obj), child);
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
        // Properties are set last because they may depend on fields, as a slider's value depends on its limits.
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
                // An empty value removes the value of the base template.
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
                        var known = ObjectAttributes.Concat(node.ShortNames.Select(s => s.Name));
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

    /// <summary>Computes anchors, size and position along one axis from the distances to the parent's low and high edge.</summary>
    static (float Min, float Max, float Size, float At) ResolveAxis(float? low, float? high, float? size, float shift, float pivot)
    {
        var length = size ?? 0;
        return (low, high) switch
        {
            ({ } l, { } h) => (0, 1, -l - h, l * (1 - pivot) - h * pivot + shift),
            ({ } l, null) => (0, 0, length, l + length * pivot + shift),
            (null, { } h) => (1, 1, length, -h - length * (1 - pivot) + shift),
            // An element without a size is as large as its parent.
            (null, null) when size == null => (0, 1, 0, shift),
            (null, null) => (0.5f, 0.5f, length, shift),
        };
    }

    // ---- components

    void Write(SceneObject? obj, object target, TemplateNode.Attribute attribute) => Try(attribute, () =>
    {
        var setting = GetSetting(target, attribute);
        if (Settings.IsReference(setting.ItemType))
        {
            if (obj != null) references.Add((obj, target, setting, attribute));
            else setting.Set(target, Resolve(null, setting.Type, attribute));
            return;
        }
        var value = ReadValue(setting.Type, attribute);
        setting.Set(target, value);
        if (thorough && setting.NameReference is { } names) CheckNames(names, value, attribute);
    });

    static Setting GetSetting(object target, TemplateNode.Attribute attribute) =>
        Settings.Find(target.GetType(), attribute.Name)
        ?? throw attribute.Error(Settings.DescribeUnknown(target.GetType(), attribute.Name));

    void CheckNames(NameReferenceAttribute names, object? value, TemplateNode.Attribute attribute)
    {
        var named = value is IEnumerable list and not string ? list.Cast<object?>() : [value];
        foreach (var name in named)
        {
            if (name is null or "" or <= 0) continue;
            if (names.GetProblem(name) is { } problem) problems.Add(attribute.Error(problem));
        }
    }

    static object? ReadValue(Type type, TemplateNode.Attribute attribute)
    {
        if (Settings.GetElementType(type) is { } element)
            return CreateList(type, element, attribute.SplitItems().Select(item => ReadValue(element, item)));
        if (ResourceLoader.GetLoader(type) is not { } load) return Values.Parse(type, attribute.Value);
        return load(attribute.Value) ?? throw attribute.Error($"There is no {type.Name} {attribute.Value}.");
    }

    /// <summary>Sets a field to the record or list of records that is written as an element with the field's name.</summary>
    void WriteRecords(SceneObject? obj, object target, Markup records, int up)
    {
        var field = new TemplateNode.Attribute(records.Name, "", records.File, records.Line, up);
        Try(field, () =>
        {
            var setting = GetSetting(target, field);
            setting.Set(target, ReadRecords(obj, setting.Type, records, up));
        });
    }

    object ReadRecords(SceneObject? obj, Type type, Markup records, int up)
    {
        var element = Settings.GetElementType(type) ?? type;
        // Reject objects of other classes, because all copies of the template would share them.
        if (!Settings.IsRecord(element))
            throw records.Error($"{records.Name} can't be set in a template: {element.Name} is not a record and has no Clone.");
        if (element == type) return ReadRecord(obj, type, records, up);
        return CreateList(type, element, records.Children.Select(item => ReadRecord(obj, element, item, up)));
    }

    /// <param name="obj">The object from which references are looked up; null if the record can only refer to other templates.</param>
    public object ReadRecord(SceneObject? obj, Type type, Markup markup, int up)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var (name, value) in markup.Attributes)
            Write(obj, record, new TemplateNode.Attribute(name, value, markup.File, markup.Line, up));
        foreach (var inner in markup.Children) WriteRecords(obj, record, inner, up);
        return record;
    }

    static object CreateList(Type type, Type element, IEnumerable<object?> items)
    {
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        foreach (var item in items) list.Add(item);
        if (!type.IsArray) return list;
        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    // ---- references

    object? Resolve(SceneObject? obj, Type type, TemplateNode.Attribute attribute)
    {
        if (Settings.GetElementType(type) is { } element)
            return CreateList(type, element, attribute.SplitItems().Select(item => Resolve(obj, element, item)));

        var name = attribute.Value;
        if (name == "") return null;
        if (obj == null && name[0] != '@') throw attribute.Error($"{attribute.Name} must be another template, such as @Folder/Name.");
        if (name == ".") return GetReference(obj!, type) ?? throw attribute.Error($"The object itself has no {type.Name}.");
        if (name[0] != '@') return FindNear(obj!, type, attribute);
        var template = Templates.Find(name[1..]) ?? throw attribute.Error($"There is no template {name[1..]}.");
        return GetReference(template, type) ?? throw attribute.Error($"The template {name[1..]} has no {type.Name}.");
    }

    /// <summary>
    /// Looks up an object by name. Searches this object and its descendants, the nearest level first, then each parent in the same way, but
    /// doesn't leave the template that contains the reference.
    /// </summary>
    object FindNear(SceneObject obj, Type type, TemplateNode.Attribute attribute)
    {
        var name = attribute.Value;
        var outermost = obj;
        for (var up = attribute.Up; up > 0 && outermost.Parent != null; up--) outermost = outermost.Parent;

        var nameExists = false;
        for (var from = obj; from != outermost.Parent; from = from.Parent!)
            foreach (var candidate in BreadthFirst(from).Where(o => o.PathEndsWith(name)))
            {
                nameExists = true;
                if (GetReference(candidate, type) is not { } found) continue;
                if (thorough && candidate == obj) CheckAmbiguousName(obj, type, attribute);
                return found;
            }
        if (nameExists) throw attribute.Error($"{name} has no {type.Name}.");
        throw attribute.Error($"There is no object {name}.{Spelling.Hint(name, outermost.DescendantsAndSelf().Select(o => o.Name))}");
    }

    /// <summary>Reports a reference to the object itself if one of its descendants has the same name and may have been meant.</summary>
    void CheckAmbiguousName(SceneObject obj, Type type, TemplateNode.Attribute attribute)
    {
        var name = attribute.Value;
        var below = BreadthFirst(obj).Skip(1).FirstOrDefault(o => o.PathEndsWith(name) && GetReference(o, type) != null);
        if (below == null) return;
        problems.Add(attribute.Error(
            $"{attribute.Name}: {name} means the object itself, but {below.Parent!.Name}/{name} has the same name. "
            + "Write \".\" for the object itself, or rename the other one."));
    }

    static object? GetReference(SceneObject obj, Type type) => type == typeof(SceneObject) ? obj : obj.Get(type);

    /// <summary>Returns an object and its descendants, level by level.</summary>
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
    /// Fills required references that the template doesn't set. Each gets a component of its type: from
    /// the same object, otherwise from the nearest ancestor, otherwise the only one among the descendants.
    /// A required list gets all components on the object and its descendants.
    /// </summary>
    void FillRequired(Component component, TemplateNode.ComponentNode part)
    {
        foreach (var setting in Settings.Of(component.GetType()))
        {
            var type = setting.ItemType;
            if (!Settings.IsReference(type) || setting.Get(component) != null || !setting.IsRequired) continue;
            var isList = type != setting.Type;
            var found = isList ? CreateList(setting.Type, type, FindAllBelow(component.Obj, type)) : FindSingle(component, type);
            if (found != null) setting.Set(component, found);
            else problems.Add(part.Error($"{component.GetType().Name} needs a {type.Name} for {setting.Name}, but none was found."));
        }
    }

    static IEnumerable<Component> FindAllBelow(SceneObject obj, Type type) =>
        BreadthFirst(obj).SelectMany(o => o.Components).Where(type.IsInstanceOfType);

    static Component? FindSingle(Component component, Type type)
    {
        for (var o = component.Obj; o != null; o = o.Parent)
            if (o.Components.FirstOrDefault(c => c != component && type.IsInstanceOfType(c)) is { } above) return above;
        // The object itself has none, otherwise the loop would have found it.
        var below = FindAllBelow(component.Obj, type).Where(c => c != component).Take(2).ToArray();
        return below.Length == 1 ? below[0] : null;
    }
}
