using System.Collections.Frozen;
using System.Numerics;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>Writes an XML schema for templates, so that text editors can complete names and mark mistakes.</summary>
/// <remarks>
/// Templates may write field names in any case; the schema suggests them with a lower-case first letter, as the content does.
/// </remarks>
public sealed class TemplateSchema
{
    static readonly XNamespace xs = "http://www.w3.org/2001/XMLSchema";

    /// <summary>The attributes that an object can have. An empty value removes the value of the base template.</summary>
    static readonly (string Name, string Type)[] objectAttributes =
    [
        ("name", "xs:string"), ("from", "xs:string"), ("remove", "Truth"),
        ("active", "Truth"), ("layer", "xs:string"), ("tag", "xs:string"),
        ("pos", "Numbers3"), ("rot", "Numbers3"), ("scale", "Numbers3"), ("pivot", "Numbers2"),
        .. new[] { "left", "right", "top", "bottom", "width", "height", "x", "y" }.Select(name => (name, "Place")),
    ];

    static readonly FrozenDictionary<Type, string> plainTypes = new Dictionary<Type, string>
    {
        [typeof(string)] = "xs:string", [typeof(bool)] = "Truth", [typeof(float)] = "xs:float", [typeof(double)] = "xs:double",
        [typeof(int)] = "xs:int", [typeof(uint)] = "xs:unsignedInt", [typeof(long)] = "xs:long",
        [typeof(short)] = "xs:short", [typeof(byte)] = "xs:unsignedByte",
        [typeof(Vector2)] = "Numbers2", [typeof(Vector3)] = "Numbers3", [typeof(Quaternion)] = "Numbers3", [typeof(Vector4)] = "Numbers4",
    }.ToFrozenDictionary();

    /// <summary>Enumerations and records that are used by elements and still have to be written.</summary>
    readonly Queue<Type> pendingTypes = new();
    readonly HashSet<Type> requiredTypes = [];

    public static void Write(TextWriter output)
    {
        using var xml = XmlWriter.Create(output, new() { Indent = true });
        new TemplateSchema().CreateSchema().WriteTo(xml);
    }

    XElement CreateSchema()
    {
        var components = ComponentCatalogue.All.OrderBy(type => type.Name, StringComparer.Ordinal).ToArray();
        var schema = new XElement(
            xs + "schema", new XAttribute(XNamespace.Xmlns + "xs", xs.NamespaceName), CreateObjectElement(components));
        foreach (var type in components) schema.Add(CreateClassType(type, "enabled", "add", "remove"));
        while (pendingTypes.TryDequeue(out var type)) schema.Add(type.IsEnum ? CreateEnumType(type) : CreateClassType(type));
        schema.Add(CreateSimpleType("Truth", "enumeration", "true", "false"));
        schema.Add(CreateSimpleType("Place", "pattern", @"(-?\d*\.?\d+)?"));
        // Also allow a single number, which is used for all components of a vector.
        for (var count = 2; count <= 4; count++)
            schema.Add(CreateSimpleType($"Numbers{count}", "pattern", $@"\s*-?[\d.]+(\s+-?[\d.]+){{{count - 1}}}\s*|-?[\d.]+|"));
        return schema;
    }

    XElement CreateObjectElement(Type[] components) => CreateElement("Object",
        AnyOf(
        [
            new(xs + "element", new XAttribute("ref", "Object")),
            .. components.Select(type => CreateTypedNode("element", type.Name, GetTypeName(type))),
            CreateElement("Short", CreateRequiredAttribute("name"), CreateRequiredAttribute("sets")),
        ]),
        objectAttributes.Select(attribute => CreateTypedNode("attribute", attribute.Name, attribute.Type)),
        // A schema can't express which template an object is based on, so it allows the short names of all templates.
        TemplateCheck.GetShortNames().GroupBy(shortName => shortName.Name).OrderBy(group => group.Key, StringComparer.Ordinal)
            .Select(CreateShortAttribute));

    XElement CreateShortAttribute(IGrouping<string, TemplateNode.ShortName> group)
    {
        var types = group.Select(shortName => GetTextType(shortName.Setting.Type)).Distinct().ToArray();
        return CreateTypedNode("attribute", group.Key, types is [{ } only] ? only : "xs:string");
    }

    /// <summary>Describes a class: attributes for values that can be written as text, elements for records and lists of them.</summary>
    XElement CreateClassType(Type type, params string[] flags)
    {
        var settings = Settings.Of(type);
        var records = Array.FindAll(
            settings, setting => Settings.IsRecord(setting.ItemType) && ResourceLoader.GetLoader(setting.Type) == null);
        var result = new XElement(xs + "complexType", new XAttribute("name", GetTypeName(type)));
        if (records.Length > 0) result.Add(AnyOf(records.SelectMany(CreateRecordElements)));
        foreach (var name in flags) result.Add(CreateTypedNode("attribute", name, "Truth"));
        foreach (var setting in settings.Except(records).DistinctBy(setting => ToCamelCase(setting.Name)))
        {
            var name = ToCamelCase(setting.Name);
            if (GetTextType(setting.Type) is { } text && !flags.Contains(name)) result.Add(CreateTypedNode("attribute", name, text));
        }
        return result;
    }

    /// <summary>Describes a record or list of records, once for each spelling of its name that the schema allows.</summary>
    IEnumerable<XElement> CreateRecordElements(Setting setting)
    {
        foreach (var name in new[] { setting.Name, ToCamelCase(setting.Name), ToPascalCase(setting.Name) }.Distinct())
            yield return setting.ItemType == setting.Type
                ? CreateTypedNode("element", name, RequireType(setting.Type))
                : CreateElement(name,
                    new XElement(xs + "sequence", AnyNumber(CreateTypedNode("element", "Item", RequireType(setting.ItemType)))));
    }

    /// <summary>Returns the schema type of a field's text, or null if the field can't be written as text.</summary>
    string? GetTextType(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (plainTypes.TryGetValue(type, out var known)) return known;
        if (type.IsEnum) return RequireType(type);
        if (Settings.GetElementType(type) is { } element) return GetTextType(element) == null ? null : "xs:string";
        return Settings.IsReference(type) || ResourceLoader.GetLoader(type) != null || Values.CanParse(type) ? "xs:string" : null;
    }

    static XElement CreateEnumType(Type type)
    {
        var names = Enum.GetNames(type);
        // Several flags are separated by spaces.
        if (type.IsDefined(typeof(FlagsAttribute)))
        {
            var members = string.Join('|', names.SelectMany(name => new[] { name, ToCamelCase(name) }));
            return CreateSimpleType(GetTypeName(type), "pattern", $"({members}|\\s)*");
        }
        return CreateSimpleType(
            GetTypeName(type), "enumeration", [.. names.SelectMany(name => new[] { ToCamelCase(name), name }).Distinct()]);
    }

    /// <summary>Returns the name of a type and makes sure that the type is written, too.</summary>
    string RequireType(Type type)
    {
        if (requiredTypes.Add(type)) pendingTypes.Enqueue(type);
        return GetTypeName(type);
    }

    /// <summary>
    /// Returns the name of a type in the schema, which can also be the name of an element. Nested types include the containing type.
    /// </summary>
    static string GetTypeName(Type type) => type.DeclaringType is { } holder ? $"{GetTypeName(holder)}.{type.Name}" : type.Name;

    static string ToCamelCase(string name) => char.ToLowerInvariant(name[0]) + name[1..];

    static string ToPascalCase(string name) => char.ToUpperInvariant(name[0]) + name[1..];

    // ---- schema elements

    /// <summary>Creates an element or attribute with a named type.</summary>
    static XElement CreateTypedNode(string kind, string name, string type) =>
        new(xs + kind, new XAttribute("name", name), new XAttribute("type", type));

    static XElement CreateRequiredAttribute(string name)
    {
        var attribute = CreateTypedNode("attribute", name, "xs:string");
        attribute.Add(new XAttribute("use", "required"));
        return attribute;
    }

    /// <summary>Creates an element with an unnamed type.</summary>
    static XElement CreateElement(string name, params object[] inner) =>
        new(xs + "element", new XAttribute("name", name), new XElement(xs + "complexType", inner));

    static XElement AnyOf(IEnumerable<XElement> inner) => AnyNumber(new(xs + "choice", inner));

    static XElement AnyNumber(XElement element)
    {
        element.Add(new XAttribute("minOccurs", "0"), new XAttribute("maxOccurs", "unbounded"));
        return element;
    }

    /// <summary>Creates a text type whose values are restricted by a rule.</summary>
    static XElement CreateSimpleType(string name, string rule, params string[] values) =>
        new(xs + "simpleType", new XAttribute("name", name), new XElement(xs + "restriction", new XAttribute("base", "xs:string"),
            values.Select(value => new XElement(xs + rule, new XAttribute("value", value)))));
}
