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
        ["left", "right", "top", "bottom", "width", "height", "x", "y", "pivot", "pos", "rot", "scale", "layer", "tag", "active", "from", "name", "remove"];

    readonly List<(SceneObject Obj, object On, Setting Setting, TemplateNode.Attribute Attribute)> references = [];
    readonly List<(Component Component, TemplateNode.Part Part)> parts = [];

    public SceneObject Build(TemplateNode node, string origin)
    {
        var root = SceneObject.Template(node.Name);
        Fill(root, node);
        foreach (var o in root.Tree()) o.Origin = origin;
        foreach (var (obj, on, setting, attribute) in references)
            Try(attribute, () => setting.Set(on, Resolve(obj, setting.Type, attribute)));
        foreach (var (component, part) in parts) FillRequired(component, part);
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
        if (obj.Parent?.Area != null && !node.Attributes.Any(a => a.Name is "pos")) obj.Area ??= new Area(obj);
        // What a model brings stands on the layer of its object.
        if (node.Attributes.Find(a => a.Name == "layer") is { Value.Length: > 0 } layer) obj.Layer = layer.Value;
        foreach (var part in node.Parts)
        {
            if (ComponentCatalogue.Find(part.ClassName) is not { } type)
            {
                problems.Add(new TemplateException(part.File, part.Line,
                    $"There is no component {part.ClassName}.{Spelling.Hint(part.ClassName, ComponentCatalogue.All.Select(t => t.Name))}"));
                continue;
            }
            var component = (Component)Activator.CreateInstance(type)!;
            obj.AddQuietly(component);
            parts.Add((component, part));
            // Properties come last: what they accept may depend on fields, as a value on its limits.
            foreach (var attribute in part.Attributes.OrderBy(a => Settings.Find(type, a.Name) is { IsProperty: true }))
                if (attribute.Name == "enabled") Try(attribute, () => component.Enabled = (bool)Values.Parse(typeof(bool), attribute.Value));
                else Write(obj, component, attribute);
            foreach (var (list, up) in part.Elements) WriteRecords(obj, component, list, up);
            if (component is INodeSource source) Try(new("nodes", "", part.File, part.Line, 0), source.AddNodes);
        }
        PlaceObject(obj, node);
        foreach (var child in node.Children)
            Fill((HasNodes(obj) ? obj.Find(child.Name) : null) ?? new SceneObject(child.Name, obj), child);
    }

    /// <summary>Whether the objects below come from a model, so that a name can stand for any of them.</summary>
    static bool HasNodes(SceneObject obj) => obj.Components.Any(c => c is INodeSource);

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
                    case "left": left = Number(text); break;
                    case "right": right = Number(text); break;
                    case "top": top = Number(text); break;
                    case "bottom": bottom = Number(text); break;
                    case "width": width = Number(text); break;
                    case "height": height = Number(text); break;
                    case "x": x = Number(text); break;
                    case "y": y = Number(text); break;
                    case "pivot": pivot = (Vector2)Values.Parse(typeof(Vector2), text); break;
                    case "pos": obj.LocalPosition = (Vector3)Values.Parse(typeof(Vector3), text); return;
                    case "rot": obj.LocalAngles = (Vector3)Values.Parse(typeof(Vector3), text); return;
                    case "scale": obj.LocalScale = (Vector3)Values.Parse(typeof(Vector3), text); return;
                    case "layer": obj.Layer = text; return;
                    case "tag": obj.Tag = text; return;
                    case "active": obj.Active = (bool)Values.Parse(typeof(bool), text); return;
                    default:
                        throw attribute.Error($"An object has no {attribute.Name}.{Spelling.Hint(attribute.Name,
                            [.. ObjectAttributes, .. node.Shorts.Select(known => known.Name)])}");
                }
                isArea = true;
            });
        if (!isArea) return;
        var area = obj.Area ??= new Area(obj);
        if (pivot is { } point) area.Pivot = point;
        var (minX, maxX, sizeX, atX) = Along(left, right, width, x, area.Pivot.X);
        var (minY, maxY, sizeY, atY) = Along(bottom, top, height, y, area.Pivot.Y);
        area.AnchorMin = new(minX, minY);
        area.AnchorMax = new(maxX, maxY);
        area.SizeDelta = new(sizeX, sizeY);
        area.AnchoredPosition = new(atX, atY);

        static float Number(string text) => (float)Values.Parse(typeof(float), text);
    }

    /// <summary>Works out one direction: anchors, size beyond them and place, from the distances to the low and the high edge.</summary>
    static (float Min, float Max, float Size, float At) Along(float? low, float? high, float? size, float shift, float pivot) => (low, high, size) switch
    {
        ({ } l, { } h, _) => (0, 1, -l - h, l * (1 - pivot) - h * pivot + shift),
        ({ } l, null, _) => (0, 0, size ?? 0, l + (size ?? 0) * pivot + shift),
        (null, { } h, _) => (1, 1, size ?? 0, -h - (size ?? 0) * (1 - pivot) + shift),
        // An element without a size of its own is as large as what holds it.
        (null, null, null) => (0, 1, 0, shift),
        (null, null, { } s) => (0.5f, 0.5f, s, shift),
    };

    // ---- components

    void Write(SceneObject? obj, object on, TemplateNode.Attribute attribute) => Try(attribute, () =>
    {
        var setting = Settings.Find(on.GetType(), attribute.Name) ?? throw attribute.Error(
            $"{on.GetType().Name} has no {attribute.Name}.{Spelling.Hint(attribute.Name, Settings.Of(on.GetType()).Select(s => s.Name))}");
        if (obj != null && Settings.IsReference(Settings.ElementOf(setting.Type) ?? setting.Type)) references.Add((obj, on, setting, attribute));
        else
        {
            var value = ReadValue(setting.Type, attribute);
            setting.Set(on, value);
            if (thorough && setting.Names is { } names) CheckNames(names, value, attribute);
        }
    });

    void CheckNames(NamesAttribute names, object? value, TemplateNode.Attribute attribute)
    {
        foreach (var name in value is IEnumerable list and not string ? list.Cast<object?>() : [value])
            if (name is not (null or "" or <= 0) && names.Problem(name) is { } problem) problems.Add(attribute.Error(problem));
    }

    static object? ReadValue(Type type, TemplateNode.Attribute attribute)
    {
        if (Settings.ElementOf(type) is { } element)
            return MakeList(type, element, attribute.Value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(item => ReadValue(element, attribute with { Value = item })));
        if (ResourceLoader.Of(type) is not { } load) return Values.Parse(type, attribute.Value);
        return load(attribute.Value) ?? throw attribute.Error($"There is no {type.Name} {attribute.Value}.");
    }

    void WriteRecords(SceneObject obj, Component component, Markup list, int up)
    {
        var place = new TemplateNode.Attribute(list.Name, "", list.File, list.Line, up);
        Try(place, () =>
        {
            var setting = Settings.Find(component.GetType(), list.Name) ?? throw place.Error(
                $"{component.GetType().Name} has no {list.Name}.{Spelling.Hint(list.Name, Settings.Of(component.GetType()).Select(s => s.Name))}");
            setting.Set(component, ReadRecords(obj, setting.Type, list, up));
        });
    }

    object ReadRecords(SceneObject? obj, Type type, Markup list, int up)
    {
        var element = Settings.ElementOf(type) ?? type;
        // Anything else would be shared by all copies of the template.
        if (!Settings.IsRecord(element)) throw new TemplateException(list.File, list.Line, $"{list.Name} can't be written: {element.Name} is no record and has no Clone.");
        if (element == type) return ReadRecord(obj, type, list, up);
        return MakeList(type, element, list.Children.Select(item => ReadRecord(obj, element, item, up)));
    }

    /// <param name="obj">The object that references start from; none where a record can hold no references.</param>
    public object ReadRecord(SceneObject? obj, Type type, Markup markup, int up)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var (name, value) in markup.Attributes)
            Write(obj, record, new TemplateNode.Attribute(name, value, markup.File, markup.Line, up));
        foreach (var inner in markup.Children)
        {
            var place = new TemplateNode.Attribute(inner.Name, "", inner.File, inner.Line, up);
            Try(place, () =>
            {
                var setting = Settings.Find(type, inner.Name) ?? throw place.Error($"{type.Name} has no {inner.Name}.");
                setting.Set(record, ReadRecords(obj, setting.Type, inner, up));
            });
        }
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
            return MakeList(type, element, attribute.Value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(item => Resolve(obj, element, attribute with { Value = item })));

        var name = attribute.Value;
        if (name == "") return null;
        if (name[0] == '@')
        {
            var template = Templates.Find(name[1..]) ?? throw attribute.Error($"There is no template {name[1..]}.");
            return As(template, type) ?? throw attribute.Error($"The template {name[1..]} has no {type.Name}.");
        }
        if (name == ".") return As(obj, type) ?? throw attribute.Error($"The object itself has no {type.Name}.");

        var found = false;
        var (from, up) = (obj, attribute.Up);
        for (; from != null; from = from.Parent, up--)
        {
            // The nearest level first, and outwards only as far as the template goes that wrote the name.
            foreach (var candidate in Levels(from))
                if (candidate.EndsPath(name))
                {
                    if (As(candidate, type) is { } match)
                    {
                        if (thorough && candidate == obj && Levels(obj).Skip(1).FirstOrDefault(o => o.EndsPath(name) && As(o, type) != null) is { } below)
                            problems.Add(attribute.Error($"{attribute.Name}: {name} is the object itself, though {below.Parent!.Name}/{name} has the name too. Write \".\" or give the other one another name."));
                        return match;
                    }
                    found = true;
                }
            if (up <= 0) break;
        }
        throw attribute.Error(found ? $"{name} has no {type.Name}." : $"There is no object {name}.{(from == null ? "" : Spelling.Hint(name, from.Tree().Select(o => o.Name)))}");
    }

    static object? As(SceneObject obj, Type type) => type == typeof(SceneObject) ? obj : obj.Get(type);

    static IEnumerable<SceneObject> Levels(SceneObject root)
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
    void FillRequired(Component component, TemplateNode.Part part)
    {
        foreach (var setting in Settings.Of(component.GetType()))
        {
            var element = Settings.ElementOf(setting.Type);
            var type = element ?? setting.Type;
            if (!Settings.IsReference(type) || setting.Get(component) != null || !setting.IsRequired) continue;
            if (element != null)
                setting.Set(component, MakeList(setting.Type, type, Levels(component.Obj).SelectMany(o => o.Components).Where(type.IsInstanceOfType)));
            else if (OnlyOne(component, type) is { } found) setting.Set(component, found);
            else
                problems.Add(new TemplateException(part.File, part.Line,
                    $"{component.GetType().Name} needs {setting.Name}, a {type.Name}, and none was found."));
        }
    }

    static Component? OnlyOne(Component component, Type type)
    {
        for (var o = component.Obj; o != null; o = o.Parent)
            if (o.Components.FirstOrDefault(c => c != component && type.IsInstanceOfType(c)) is { } above) return above;
        var below = Levels(component.Obj).Skip(1).SelectMany(o => o.Components).Where(type.IsInstanceOfType).Take(2).ToArray();
        return below.Length == 1 ? below[0] : null;
    }
}
