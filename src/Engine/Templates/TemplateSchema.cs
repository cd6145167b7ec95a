using System.Collections.Frozen;
using System.Numerics;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>Writes what templates may hold as an XML schema, so that text editors complete names and mark mistakes.</summary>
/// <remarks>
/// The case of a name's first letter is free in templates; the schema suggests fields as content writes them, with a small one.
/// </remarks>
public sealed class TemplateSchema
{
    static readonly XNamespace xs = "http://www.w3.org/2001/XMLSchema";

    /// <summary>What an object can say of itself. An empty value takes back what the template says that it starts from.</summary>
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

    /// <summary>Enumerations and records that elements name, to be written behind them.</summary>
    readonly Queue<Type> wanted = new();
    readonly HashSet<Type> seen = [];

    public static void Write(TextWriter output)
    {
        using var xml = XmlWriter.Create(output, new() { Indent = true });
        new TemplateSchema().Schema().WriteTo(xml);
    }

    XElement Schema()
    {
        var components = ComponentCatalogue.All.OrderBy(type => type.Name, StringComparer.Ordinal).ToArray();
        var schema = new XElement(xs + "schema", new XAttribute(XNamespace.Xmlns + "xs", xs.NamespaceName), ObjectElement(components));
        foreach (var type in components) schema.Add(ClassType(type, "enabled", "add", "remove"));
        while (wanted.TryDequeue(out var type)) schema.Add(type.IsEnum ? EnumType(type) : ClassType(type));
        schema.Add(PlainType("Truth", "enumeration", "true", "false"));
        schema.Add(PlainType("Place", "pattern", @"(-?\d*\.?\d+)?"));
        // A single number stands for all.
        for (var count = 2; count <= 4; count++)
            schema.Add(PlainType($"Numbers{count}", "pattern", $@"\s*-?[\d.]+(\s+-?[\d.]+){{{count - 1}}}\s*|-?[\d.]+|"));
        return schema;
    }

    XElement ObjectElement(Type[] components) => Element("Object",
        AnyOf(
        [
            new(xs + "element", new XAttribute("ref", "Object")),
            .. components.Select(type => Typed("element", type.Name, TypeName(type))),
            Element("Short", Required("name"), Required("sets")),
        ]),
        objectAttributes.Select(attribute => Typed("attribute", attribute.Name, attribute.Type)),
        // A schema can't tell which template an object starts from: it knows the short names of all.
        TemplateCheck.Shorts().GroupBy(known => known.Name).OrderBy(known => known.Key, StringComparer.Ordinal).Select(ShortAttribute));

    XElement ShortAttribute(IGrouping<string, TemplateNode.Short> known)
    {
        var types = known.Select(k => TextType(k.Setting.Type)).Distinct().ToArray();
        return Typed("attribute", known.Key, types is [{ } only] ? only : "xs:string");
    }

    /// <summary>Attributes for what a text can say, elements for records and lists of them.</summary>
    XElement ClassType(Type type, params string[] truths)
    {
        var settings = Settings.Of(type);
        var records = Array.FindAll(settings, setting => Settings.IsRecord(setting.ItemType) && ResourceLoader.Of(setting.Type) == null);
        var result = new XElement(xs + "complexType", new XAttribute("name", TypeName(type)));
        if (records.Length > 0) result.Add(AnyOf(records.SelectMany(RecordElements)));
        foreach (var name in truths) result.Add(Typed("attribute", name, "Truth"));
        foreach (var setting in settings.Except(records).DistinctBy(setting => ToCamelCase(setting.Name)))
        {
            var name = ToCamelCase(setting.Name);
            if (TextType(setting.Type) is { } text && !truths.Contains(name)) result.Add(Typed("attribute", name, text));
        }
        return result;
    }

    /// <summary>A record, or a list of them, by all names that it may be written with.</summary>
    IEnumerable<XElement> RecordElements(Setting setting)
    {
        foreach (var name in new[] { setting.Name, ToCamelCase(setting.Name), ToPascalCase(setting.Name) }.Distinct())
            yield return setting.ItemType == setting.Type
                ? Typed("element", name, WantedName(setting.Type))
                : Element(name, new XElement(xs + "sequence", AnyNumber(Typed("element", "Item", WantedName(setting.ItemType)))));
    }

    /// <summary>What a text for a field looks like; none for fields that no text can stand for.</summary>
    string? TextType(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (plainTypes.TryGetValue(type, out var known)) return known;
        if (type.IsEnum) return WantedName(type);
        if (Settings.ElementOf(type) is { } element) return TextType(element) == null ? null : "xs:string";
        return Settings.IsReference(type) || ResourceLoader.Of(type) != null || Values.CanParse(type) ? "xs:string" : null;
    }

    static XElement EnumType(Type type)
    {
        var names = Enum.GetNames(type);
        // Several members of a set are parted by spaces.
        if (type.IsDefined(typeof(FlagsAttribute)))
        {
            var members = string.Join('|', names.SelectMany(name => new[] { name, ToCamelCase(name) }));
            return PlainType(TypeName(type), "pattern", $"({members}|\\s)*");
        }
        return PlainType(TypeName(type), "enumeration", [.. names.SelectMany(name => new[] { ToCamelCase(name), name }).Distinct()]);
    }

    /// <summary>The name of a type that will be written, too.</summary>
    string WantedName(Type type)
    {
        if (seen.Add(type)) wanted.Enqueue(type);
        return TypeName(type);
    }

    /// <summary>Types have names of their own, apart from elements; nested ones carry those of their holders.</summary>
    static string TypeName(Type type) => type.DeclaringType is { } holder ? $"{TypeName(holder)}.{type.Name}" : type.Name;

    static string ToCamelCase(string name) => char.ToLowerInvariant(name[0]) + name[1..];

    static string ToPascalCase(string name) => char.ToUpperInvariant(name[0]) + name[1..];

    // ---- the words of a schema

    /// <summary>An element or attribute that holds something of a named type.</summary>
    static XElement Typed(string kind, string name, string type) =>
        new(xs + kind, new XAttribute("name", name), new XAttribute("type", type));

    static XElement Required(string name)
    {
        var attribute = Typed("attribute", name, "xs:string");
        attribute.Add(new XAttribute("use", "required"));
        return attribute;
    }

    /// <summary>An element whose type has no name.</summary>
    static XElement Element(string name, params object[] inner) =>
        new(xs + "element", new XAttribute("name", name), new XElement(xs + "complexType", inner));

    static XElement AnyOf(IEnumerable<XElement> inner) => AnyNumber(new(xs + "choice", inner));

    static XElement AnyNumber(XElement of)
    {
        of.Add(new XAttribute("minOccurs", "0"), new XAttribute("maxOccurs", "unbounded"));
        return of;
    }

    /// <summary>A text that a rule limits.</summary>
    static XElement PlainType(string name, string rule, params string[] values) =>
        new(xs + "simpleType", new XAttribute("name", name), new XElement(xs + "restriction", new XAttribute("base", "xs:string"),
            values.Select(value => new XElement(xs + rule, new XAttribute("value", value)))));
}
